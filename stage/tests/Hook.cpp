#include "stage/Hook.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

static Hook<std::string(int)> nameOf;

TEST(Hook, IsFilledOnceAndPlayedWithForARun)
{
    EXPECT_EQ(nameOf(1), "");
    const Filler first(nameOf, [](int number) { return "page " + std::to_string(number); });
    EXPECT_THROW(Filler(nameOf, nullptr), std::logic_error);
    for (const char* other : { "", "another" }) {
        nameOf = *other ? [other](int) { return std::string(other); } : Hook<std::string(int)>::Call();
        EXPECT_EQ(nameOf(1), other);
        Scene::EndRun();
        EXPECT_EQ(nameOf(1), "page 1");
    }
}
