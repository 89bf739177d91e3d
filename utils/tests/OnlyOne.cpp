#include "utils/OnlyOne.h"
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

TEST(OnlyOne, ASecondAppOnTheSameDataCallsTheFirst)
{
    const Path folder = testing::TempDir() + "only-" + std::to_string(getpid());
    int ready[2];
    ASSERT_EQ(pipe(ready), 0);
    const pid_t first = fork();
    if (first == 0) {
        const bool isFree = OnlyOne::Take(folder);
        (void)!write(ready[1], "", 1);
        while (!OnlyOne::WasAsked())
            usleep(1000);
        _exit(isFree ? 0 : 1);
    }
    char byte;
    ASSERT_EQ(read(ready[0], &byte, 1), 1);
    EXPECT_FALSE(OnlyOne::Take(folder));
    int end = -1;
    waitpid(first, &end, 0);
    EXPECT_EQ(end, 0);
    EXPECT_TRUE(OnlyOne::Take(folder)) << "the first one is gone";
}
