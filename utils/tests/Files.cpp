#include "utils/Files.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

TEST(Files, AreWrittenWholeIntoNewFolders)
{
    const Path folder = testing::TempDir() + "files-" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    const std::string bytes(200'000, '\0');
    ASSERT_TRUE(WriteFile(folder + "/a/b", "old"));
    ASSERT_TRUE(WriteFile(folder + "/a/b", bytes));
    EXPECT_EQ(*ReadFile(folder + "/a/b"), bytes);
    EXPECT_FALSE(std::filesystem::exists(folder + "/a/b.part"));

    EXPECT_FALSE(WriteFile(folder + "/a", "a folder stands there"));
    const Result<std::string> missing = ReadFile(folder + "/none");
    ASSERT_FALSE(missing);
    EXPECT_NE(missing.error().text.find("/none: No such file"), std::string::npos);
    EXPECT_THROW(*missing, std::logic_error);
}
