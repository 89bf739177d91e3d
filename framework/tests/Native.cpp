/*
 * Plays the part of the phone or desktop beneath the app and checks what the app makes of its
 * answers. Answers are given under an object and method name with Native::Answer, or come from
 * Native::phone, and Native::Deliver must run before the test looks at their effect. Native::Calls
 * keeps what the app asked for, so a test can also check that something was not asked.
 */
#include "framework/Native.h"
#include "framework/ThirdPartySdkManager.h"
#include "utils/Files.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <sys/stat.h>

TEST(Native, SigningInWithAnotherApp)
{
    std::vector<std::string> heard;
    // A login without info arrives as nullopt and is noted as "failed".
    const auto hear = [&](const std::optional<std::string>& info) { heard.push_back(info.value_or("failed")); };
    const auto answer = [](const char* method, const char* text) {
        Native::Answer("ThirdPartySdkManager", method, text);
        Native::Deliver();
    };
    const auto isKnownTo = [](std::string_view app) {
        return std::ranges::any_of(Native::Calls(),
            [&](const std::string& call) { return call.find("RegisterTo" + std::string(app)) != call.npos; });
    };
    ThirdPartySdkManager::InitThirdParty();
    EXPECT_FALSE(isKnownTo("Wechat")) << "A guest's device is none of its business.";
    ThirdPartySdkManager::WechatLogin(hear);
    EXPECT_TRUE(isKnownTo("Wechat"));
    EXPECT_FALSE(isKnownTo("QQ"));
    answer("WechatLoginCallback", "{\"openid\":\"7\"}");
    // One WechatLogin hears all three answers: text with an openid arrives unchanged, while an
    // errcode or an empty text counts as failed.
    answer("WechatLoginCallback", "{\"errcode\":\"-2\"}");
    answer("WechatLoginCallback", "");
    ThirdPartySdkManager::QQLogin(hear);
    answer("QQLoginCallback", "{\"openid\":\"8\"}");
    EXPECT_EQ(heard, (std::vector<std::string> { "{\"openid\":\"7\"}", "failed", "failed", "{\"openid\":\"8\"}" }));
    EXPECT_EQ(std::ranges::count(Native::Calls(), "qq.QQLogin.LoginQQ()"), 1);
}

TEST(Native, APhoneMayAskBeforeItInstalls)
{
    bool isAllowed = false;
    // Reads isAllowed at each call, so setting it later changes what the phone says. Other methods
    // get an empty value.
    Native::phone = [&](std::string_view, std::string_view method, const Native::Values&) -> Native::Value {
        return method == "hasInstallApkPermission" ? Native::Value(isAllowed) : Native::Value();
    };
    int installed = 0;
    ThirdPartySdkManager::installApkAction = [&] { ++installed; };
    ThirdPartySdkManager::RequestInstallApk();
    // Without the permission the install waits; the callback below makes the app go on with it.
    EXPECT_EQ(installed, 0);
    isAllowed = true;
    Native::Answer("ThirdPartySdkManager", "RequestInstallAPKPermissionCallback");
    Native::Deliver();
    EXPECT_EQ(installed, 1);
    // Both functions are static and refer to locals of this test, so they must go before it
    // returns.
    Native::phone = nullptr;
    ThirdPartySdkManager::installApkAction = nullptr;
}

TEST(Native, ADesktopHasNoGallery)
{
    std::string heard;
    Native::Listen("Photos", "GetTakeImagePath", [&](const std::string& text) { heard = text; });
    Native::Call("utils.MediumUtils", "showGallery", { std::string("Photos") });
    Native::Deliver();
    EXPECT_EQ(heard, "Fail");
}

TEST(Native, ADesktopWithoutABrowserSaysSo)
{
    const Path folder = testing::TempDir() + "desktop", opener = folder + "/xdg-open";
    // Copied into a string, since setenv may overwrite what getenv points to.
    const std::string path = getenv("PATH");
    // Put in front, so that this xdg-open is found before a real one.
    setenv("PATH", (folder + ":" + path).c_str(), true);
    for (const bool hasBrowser : { false, true }) {
        // The script's exit code decides: 0 makes OpenURL true, 3 makes it false.
        ASSERT_TRUE(WriteFile(opener, hasBrowser ? "#!/bin/sh\nexit 0" : "#!/bin/sh\nexit 3"));
        ASSERT_EQ(chmod(opener.c_str(), 0755), 0);
        EXPECT_EQ(ThirdPartySdkManager::OpenURL("https://agreements.invalid"), hasBrowser);
    }
    setenv("PATH", path.c_str(), true);
}
