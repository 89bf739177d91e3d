#include "framework/ShareManager.h"
#include "framework/FileTools.h"
#include "framework/MultilingualManager.h"
#include "framework/Native.h"
#include "framework/TextureTools.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Image.h"
#include "stage/Script.h"
#include "stage/Sprite.h"
#include "utils/Folders.h"
#include <charconv>

static constexpr std::string_view wechat = "wechat.WechatShareUtil", qq = "qq.QQShareUtil";
constexpr int fullQuality = 75;

namespace {
struct Waiting {
    std::vector<std::function<void(WechatErrorCode)>> wechat;
    std::vector<std::function<void(QQErrorCode)>> qq;
};
}
static PerRun<Waiting> waiting;

// ---- How it went ----

static void Tell(std::string_view text) { TipManager::OpenTip(TipType::SimpleTip, text); }

template <class Code> static void Succeed(std::vector<std::function<void(Code)>>& listeners)
{
    Tell("30012000130");
    for (const auto& listener : std::exchange(listeners, {}))
        listener(Code::Success);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_SHARE_C2S);
    msg.mutable_reportshare()->set_pagename(*ShareManager::shareComponent);
    MessageProcessor::SendMessage(msg);
}

static std::optional<int> NumberOf(const std::string& text)
{
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

static void WechatCallBack(const std::string& text)
{
    const std::optional<int> code = NumberOf(text);
    if (code == int(WechatErrorCode::Success) || text == "Success")
        Succeed(waiting->wechat);
    else if (code == int(WechatErrorCode::ErrorUserCancel) || text == "ErrorUserCancel")
        Tell("30012000150");
    else
        Tell("30012000140");
}

static void QQCallBack(const std::string& text)
{
    const std::optional<int> code = NumberOf(text);
    if (code == int(QQErrorCode::Success))
        Succeed(waiting->qq);
    else if (code == int(QQErrorCode::UserCancel))
        Tell("30012000150");
    else if (code == int(QQErrorCode::Failure))
        Tell("30012000140");
}

static void Listen(ShareManager::SharePlatform platform)
{
    if (platform == ShareManager::SharePlatform::QQ)
        ThirdPartySdkManager::RegisterAppQQ();
    else
        ThirdPartySdkManager::RegisterAppWechat();
    Native::Listen("ShareManager", "WechatCallBack", WechatCallBack);
    Native::Listen("ShareManager", "QQCallBack", QQCallBack);
}

void ShareManager::SetShareWechatCallBack(std::function<void(WechatErrorCode)> listener)
{
    HOTFIX_STATIC(listener);
    if (listener)
        waiting->wechat.push_back(std::move(listener));
}

void ShareManager::SetShareQQCallBack(std::function<void(QQErrorCode)> listener)
{
    HOTFIX_STATIC(listener);
    if (listener)
        waiting->qq.push_back(std::move(listener));
}

// ---- Sharing ----

bool ShareManager::HasApp(SharePlatform platform)
{
    HOTFIX_STATIC(platform);
    const bool isQQ = platform == SharePlatform::QQ;
    const bool isThere = isQQ ? ThirdPartySdkManager::IsQQInstalled() : ThirdPartySdkManager::IsWechatInstalled();
    if (isThere || Native::CallBool("Tool", "hasSharing")) // The phone lets the person choose among all apps.
        return true;
    Tell(isQQ ? "30012000440" : "30012000350");
    return false;
}

static Pixels Icon() { return Sprite("Common/Icon/common_share_thumb").Read().value_or(Pixels()); }

static Native::Bytes Thumbnail(const Pixels& picture)
{
    constexpr float side = 150;
    constexpr int quality = 40;
    return { picture.width ? WriteJpeg(MiscUtils::SizeTextureBilinear(picture, { side, side }), quality) : "" };
}

void ShareManager::WechatShareImage(WechatShareScene scene, const Pixels& picture)
{
    HOTFIX_STATIC(scene, picture);
    Listen(SharePlatform::Wechat);
    Native::Call(
        wechat, "ShareImage", { int(scene), Native::Bytes { WriteJpeg(picture, fullQuality) }, Thumbnail(picture) });
}

void ShareManager::WechatShareText(WechatShareScene scene, std::string_view text)
{
    HOTFIX_STATIC(scene, text);
    Listen(SharePlatform::Wechat);
    Native::Call(wechat, "ShareText", { int(scene), std::string(text) });
}

void ShareManager::WechatShareUrl(
    WechatShareScene scene, std::string_view url, std::string_view title, std::string_view description)
{
    HOTFIX_STATIC(scene, url, title, description);
    Listen(SharePlatform::Wechat);
    Native::Call(wechat, "ShareUrl",
        { int(scene), std::string(url), std::string(title), std::string(description), Thumbnail(Icon()) });
}

static std::string AppName() { return MultilingualManager::GetTextDescribeFromId("10000000010"); }

void ShareManager::QQShareImage(const Pixels& picture)
{
    HOTFIX_STATIC(picture);
    Listen(SharePlatform::QQ);
    const Path file = GlobalVariableUtils::PrintScreenPath();
    if (MiscUtils::CreateBytesFile(file, WriteJpeg(picture, fullQuality)))
        Native::Call(qq, "QQShareImage", { file, AppName() });
    else
        Tell("30012000140");
}

void ShareManager::QQShareUrl(
    std::string_view url, std::string_view title, std::string_view description, std::string_view imagePath)
{
    HOTFIX_STATIC(url, title, description, imagePath);
    Listen(SharePlatform::QQ);
    const Path file = imagePath.empty() ? GlobalVariableUtils::PrintScreenPath() : Path(imagePath);
    if (imagePath.empty())
        MiscUtils::CreateBytesFile(file, WriteJpeg(Icon(), fullQuality));
    Native::Call(qq, "QQShareUrl", { std::string(title), std::string(description), std::string(url), file, AppName() });
}

CALLS(ShareManager::HasApp, ShareManager::WechatShareImage, ShareManager::WechatShareText, ShareManager::WechatShareUrl,
    ShareManager::QQShareImage, ShareManager::QQShareUrl, ShareManager::SetShareWechatCallBack,
    ShareManager::SetShareQQCallBack)

static const HotModule::Word answers[] = {
    { "ShareManager.WechatCallBack", WechatCallBack },
    { "ShareManager.QQCallBack", QQCallBack },
};
