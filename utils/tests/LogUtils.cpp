#include "utils/LogUtils.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>
#include <unistd.h>

static std::string userId;

TEST(LogUtils, OneFileHoldsTheErrorsOfARunAndTakesTheUsersName)
{
    static const Path folder = testing::TempDir() + "log-" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    LogUtils::owner = [] { return LogUtils::Owner { folder, userId, "device", "own", "2.7.0" }; };

    LogUtils::LogToFile("a warning", "", LogKind::Warning);
    LogUtils::LogToFile("HTTP/1.1 503", "", LogKind::Error);
    EXPECT_TRUE(LogUtils::CurrentFile().empty());

    LogUtils::LogToFile("before login", "in a() \nin b()", LogKind::Exception);
    const std::string early = std::filesystem::path(LogUtils::CurrentFile()).filename();
    EXPECT_TRUE(early.starts_with("_device_own_v-2.7.0_")) << early;

    userId = "42";
    SetLogReceiver(LogUtils::LogToFile);
    WriteLog(LogKind::Error, "after login");
    std::thread([] { LogUtils::LogError("on another thread", true); }).join();
    EXPECT_EQ(ReadFile(LogUtils::CurrentFile())->find("another"), std::string::npos);
    DeliverLog();
    SetLogReceiver(nullptr);
    EXPECT_EQ(LogUtils::CurrentFile(), folder + "/42" + early);
    EXPECT_FALSE(std::filesystem::exists(folder + "/" + early));

    std::string text = *ReadFile(LogUtils::CurrentFile());
    for (std::size_t at = 0; (at = text.find("20", at)) != text.npos; at += 19)
        text.replace(at, 19, "yyyy-MM-dd HH:mm:ss");
    EXPECT_EQ(text,
        "\nyyyy-MM-dd HH:mm:ss  ErrorType:Exception\nbefore login\nin a() \nin b()\n"
        "\nyyyy-MM-dd HH:mm:ss  ErrorType:Error\nafter login\n"
        "\nyyyy-MM-dd HH:mm:ss  ErrorType:Error\non another thread\n");
    LogUtils::owner = nullptr;
}
