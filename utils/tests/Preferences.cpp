#include "utils/Preferences.h"
#include "stage/Clock.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

TEST(Preferences, AreThereAgainAfterARestart)
{
    const Path file = testing::TempDir() + "preferences-" + std::to_string(getpid());
    std::filesystem::remove(file);
    Preferences::Open(file);
    Preferences::SetInt("star", 3);
    Preferences::SetFloat("volume", 0.4f);
    Preferences::SetText("name", "亮亮");
    Preferences::SetText("gone", "x");
    Preferences::Delete("gone");
    Preferences::Save();

    Preferences::Open(file);
    EXPECT_EQ(Preferences::GetInt("star"), 3);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.4f);
    EXPECT_EQ(Preferences::GetText("name"), "亮亮");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetText("star", "none"), "none"); // stored as a number
    Preferences::SetText("star", "three");
    EXPECT_EQ(Preferences::GetInt("star", 7), 7);

    ASSERT_TRUE(WriteFile(file, "{\"i:star\": 3, "));
    Preferences::Open(file);
    EXPECT_FALSE(Preferences::Has("star"));
    EXPECT_EQ(*ReadFile(file + ".damaged"), "{\"i:star\": 3, ");

    for (const Path& old : { file, file + ".damaged" })
        std::filesystem::remove(old);
    std::filesystem::create_directory(file); // It is there, and cannot be read.
    Preferences::Open(file);
    Preferences::SetInt("star", 1);
    Preferences::Save();
    EXPECT_TRUE(Preferences::IsSaved());
    EXPECT_TRUE(std::filesystem::is_directory(file + ".damaged"));
    std::filesystem::remove(file + ".damaged");
}

TEST(Preferences, AreWrittenOnceThereIsRoomAgain)
{
    const Path folder = testing::TempDir() + "full-" + std::to_string(getpid());
    ASSERT_TRUE(WriteFile(folder, "no folder"));
    Preferences::Open(folder + "/preferences");
    Preferences::SetText("tk", "token");
    Preferences::Save();
    std::filesystem::remove(folder);
    Clock::real += 2;
    Preferences::Save();
    Preferences::Open(folder + "/preferences");
    EXPECT_EQ(Preferences::GetText("tk"), "token");
}
