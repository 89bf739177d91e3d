#pragma once
#include "stage/Fields.h"
#include "stage/PerRun.h"
#include "stage/Sheet.h"
#include <functional>
#include <string>
#include <string_view>

enum class WechatErrorCode {
    Success = 0,
    ErrorCommon = -1,
    ErrorUserCancel = -2,
    ErrorSentFail = -3,
    ErrorAuthDenied = -4,
    ErrorUnsupport = -5,
    ErrorBan = -6
};
enum class QQErrorCode { Success, UserCancel, Failure };

// Hands pictures, words and links to WeChat and QQ, and tells the person and the server how it went.
struct ShareManager {
    enum class ShareType { Image, Url, Text };
    enum class SharePlatform { QQ, Wechat };
    enum class WechatShareScene { Friend, FriendRound, Favorite };

    static inline PerRun<std::string> shareComponent; // the screen that is shared

    static bool HasApp(SharePlatform platform); // If the phone has it not, it is said.

    static void WechatShareImage(WechatShareScene scene, const Pixels& picture);
    static void WechatShareText(WechatShareScene scene, std::string_view text);
    static void WechatShareUrl(
        WechatShareScene scene, std::string_view url, std::string_view title, std::string_view description);
    static void QQShareImage(const Pixels& picture);
    static void QQShareUrl(
        std::string_view url, std::string_view title, std::string_view description, std::string_view imagePath = "");

    // Called at the next success, once
    static void SetShareWechatCallBack(std::function<void(WechatErrorCode)> listener);
    static void SetShareQQCallBack(std::function<void(QQErrorCode)> listener);
};
CHOICES(ShareManager::WechatShareScene, Friend, FriendRound, Favorite)
CHOICES(ShareManager::SharePlatform, QQ, Wechat)
CHOICES(ShareManager::ShareType, Image, Url, Text)
