#pragma once
#include "framework/HUAWEIManager.h"
#include "stage/Fields.h"
#include "stage/Hook.h"
#include <optional>
#include <string>
#include <string_view>

// What other apps and the system do for this one.
struct ThirdPartySdkManager {
    // The text is what the other app says of the person, as JSON; none when signing in failed or was cancelled.
    using SignedIn = std::function<void(const std::optional<std::string>& info)>;

    static void InitThirdParty(); // once, when the app is entered
    // Make the app known there. They see a device only when somebody signs in or shares with them.
    static bool RegisterAppWechat();
    static void RegisterAppQQ();
    static bool IsWechatInstalled();
    static bool IsQQInstalled();
    static void WechatLogin(SignedIn action);
    static void QQLogin(SignedIn action);

    // Only where the system offers it
    struct AppleAnswer {
        FIELDS(error, userId, displayName, email, identityToken, realUserStatus, credentialState)
        int error = 0; // 0: signed in; 1000 to 1004 are the system's own
        std::string userId, displayName, email, identityToken;
        int realUserStatus = 0, credentialState = 0; // as the system counts them
    };
    static bool HasApple();
    static void LoginWithApple(std::function<void(const AppleAnswer&)> action);
    static void LoginWithHUAWEI(
        std::function<void(const HUAWEI::UserInfo&)> action); // Of a failure it tells by itself.
    static void LoginOutWithHUAWEI(std::function<void(bool isSuccess)> action);

    static std::string GetAndroid_OAID();
    static std::string getChannelAndroid();
    static void CopyToClipboard(std::string_view text);
    static void RefreshWidget(std::string_view calendar); // of the home screen; it has none yet, so this is only logged
    static bool OpenURL(std::string_view url);            // false: there is no browser

    // Runs `installApkAction` once installing is allowed; asks for it first where it must.
    static void RequestInstallApk();
    static void RequestInstallApkPermission(); // and goes on there once it is given
    static inline Hook<void()> installApkAction;
    static void InstallApk(std::string_view file);

    // Ids of the app at the other apps. Settings of the build; the secret goes into no log.
    struct Ids {
        std::string wechatId, wechatSecret, qqId;
        std::string serviceWechat; // whom partners write to; none: they are not asked to
    };
    static inline Ids ids;
};

// App stores
struct NativeMarketTools {
    static int HasAnyMarket();                             // how many are installed
    static bool OpenMarket(std::string_view package = ""); // without a name this app's own page; false: there is none
    static bool Go2Wechat();                               // false, with a tip, when it is not installed
    static bool GotoQQ();
};

enum class PermissionCode { CAMERA, WRITE_EXTERNAL_STORAGE, READ_CONTACTS, READ_PHONE_STATE, MICROPHONE };
CHOICES(PermissionCode, CAMERA, WRITE_EXTERNAL_STORAGE, READ_CONTACTS, READ_PHONE_STATE, MICROPHONE)

struct NativePermissionTool {
    static bool HasPermission(PermissionCode code); // A desktop asks nobody.
    static bool RequestPermission(PermissionCode code, std::string_view answerObject, std::string_view answerMethod);
    static bool RequestPermission( // several at once; false for none
        const std::vector<PermissionCode>& codes, std::string_view answerObject, std::string_view answerMethod);
};
