#include "framework/RuntimeTool.h"
#include "framework/AudioManager.h"
#include "framework/CommonConfigManager.h"
#include "framework/EternalAppObject.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/MultilingualManager.h"
#include "framework/NativeMusicTools.h"
#include "framework/PageManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/SocketClient.h"
#include "net/protocol/messages.pb.h"
#include "stage/Log.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/Script.h"
#include "stage/Tween.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <charconv>
#include <qrencode.h>

constexpr std::string_view agreementsKey = "agreementsRead";

bool RuntimeTool::HasConsent()
{
    return Preferences::Has(consentKey) && Preferences::GetInt(agreementsKey) >= agreements;
}

void RuntimeTool::KeepConsent()
{
    Preferences::SetInt(consentKey, 0);
    Preferences::SetInt(agreementsKey, agreements);
}

void RuntimeTool::ExitLogin()
{
    AudioManager::Instance()->ClearAllTempAudio();
    SocketClient::DestroySocket();
    forgetUser();
    onExitLogin();
    Preferences::SetInt("isGuestIntoApp", 0);
    Preferences::SetInt("guestTypeKey", 0);
    PageManager::Instance->OpenPage(HasConsent() ? "LoginPage" : "StartPage"); // It goes with the account.
    NativeMusicTools::ReleaseMusicPlayer();
}

void RuntimeTool::RecordTrack(std::string_view trackName, const Json* json)
{
    if (!HasConsent())
        return;
    const bool isSignedIn = !Session::token->empty();
    protocol::Msg_C2S msg =
        MessageProcessor::Request(isSignedIn ? protocol::REPORT_USER_TRACK_C2S : protocol::REPORT_DEVICE_TRACK_C2S);
    const auto fill = [&](auto& report) {
        report.set_pagename(std::string(trackName));
        if (json)
            report.set_paramjson(json->Write());
    };
    if (isSignedIn) {
        fill(*msg.mutable_reportusertrack());
    } else {
        fill(*msg.mutable_reportdevicetrack());
        msg.mutable_reportdevicetrack()->set_machinecode(MiscUtils::GetDeviceUniqueIdentifier());
    }
    MessageProcessor::SendHttpMessage(msg);
}

void RuntimeTool::AnalyisErrorCode(int code, std::string_view msg)
{
    std::string text(msg);
    if (text.empty())
        text = CommonConfigManager::GetValueByKey("SystemErrorConfig", "ErrorId", std::to_string(code), "ErrorDes")
                   .value_or("");
    if (text.empty())
        text = std::to_string(code);
    TipManager::OpenTip(TipType::SimpleTip, text);
}

bool RuntimeTool::IsIllicitContent(std::string_view content)
{
    static PerRun<std::optional<std::string>> words; // "one|two|three"
    if (!*words)
        words = BundleManager::GetCommonJson("IllicitTxtConfig", "CommonResources").value_or("");
    std::string_view rest = **words;
    while (!content.empty() && !rest.empty()) {
        const std::string_view word = rest.substr(0, rest.find('|'));
        rest.remove_prefix(std::min(word.size() + 1, rest.size()));
        if (word.empty() || content.find(word) == content.npos)
            continue;
        TipManager::OpenTip(TipType::AlertTip, "30012000060");
        return true;
    }
    return false;
}

void RuntimeTool::RequestPhoneCodeC2S(std::string_view phoneNum, Ref<Thing> owner,
    std::function<void(bool isSent, const std::string& code)> answered, std::function<void()> lost)
{
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PHONE_CODE_C2S);
    msg.mutable_requestphonecode()->set_phonenum(std::string(phoneNum));
    MessageProcessor::Await(owner, msg,
        [answered = std::move(answered)](const protocol::Msg_S2C& answer) {
            const protocol::CommonResult_S2C& result = answer.commonresult();
            if (answered)
                answered(result.success(), result.params());
        },
        std::move(lost), { .how = Asking::InTurn });
}

void RuntimeTool::RequestCheckRegisteredC2S(std::string_view openId, std::function<void(bool)> callback)
{
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_CHECK_REGISTERED_C2S);
    msg.mutable_requestcheckregistered()->set_openid(std::string(openId));
    const auto answered = [callback = std::move(callback)](const protocol::Msg_S2C& answer) {
        if (callback)
            callback(answer.requestcheckregistered().registered());
    };
    MessageProcessor::Await(Scene::Root(), msg, answered, nullptr, { .how = Asking::InTurn });
}

// ---- Tables ----

static bool IsOne(std::string_view table, std::string_view nodeName)
{
    const Json* rows = CommonConfigManager::GetCacheData(table);
    const Json* row = rows ? MiscUtils::MathJsonByIndex(*rows, nodeName, 0) : nullptr;
    return row && row->TryGetInt(table, 0) == 1; // The column bears the table's name.
}

bool RuntimeTool::GetOfflineNode(std::string_view nodeName) { return IsOne("OfflineAccess", nodeName); }

bool RuntimeTool::GetUserLoginType(std::string_view nodeName)
{
    return MiscUtils::GetChannel() != "AppStoreExamine" && IsOne("UserLogin", nodeName);
}

Sprite RuntimeTool::GetInteriorHeadSprite(std::string_view headSkuId)
{
    const Json* rows = CommonConfigManager::GetCacheData("HeadSkuConfig");
    const Json* row = rows ? MiscUtils::MathJsonByIndex(*rows, headSkuId, 0) : nullptr;
    if (row)
        return BundleManager::GetSprite(row->TryGetString("Desc", ""), *EternalAppObject::headSpriteAb);
    WriteLog(LogKind::Error, "the table HeadSkuConfig has no row " + std::string(headSkuId));
    return Sprite("Common/HeadIcon/common_default_head"); // A picture without one would be a white square.
}

Sprite RuntimeTool::GetHeadIcon(std::string_view avatar)
{
    constexpr std::string_view prefix = "shop_avatar_";
    int id = 0;
    const std::string_view number = avatar.substr(std::min(prefix.size(), avatar.size()));
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), id);
    if (avatar.find(prefix) == avatar.npos || error != std::errc() || end != number.data() + number.size())
        return GetInteriorHeadSprite("100001");
    if (id > 0)
        return GetInteriorHeadSprite(std::to_string(id));
    FrameworkNecessaryUtils::Log("内部头像ID:" + std::to_string(id));
    return {};
}

void RuntimeTool::LoadHeadbyHeadIdOrUrl(const std::function<void(Sprite)>& callback)
{
    const std::string id = interiorHeadId();
    if (id.empty())
        FrameworkNecessaryUtils::Log("内部头像ID:" + id);
    else if (callback)
        callback(GetInteriorHeadSprite(id));
}

// ---- Effects ----

std::optional<Pixels> RuntimeTool::EncodeString2QRCode(std::string_view text, int width, int height)
{
    const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
        QRcode_encodeString8bit(std::string(text).c_str(), 0, QR_ECLEVEL_M), QRcode_free);
    if (!code || width < code->width || height < code->width) {
        WriteLog(LogKind::Error, "no QR code could be made of this text in this size");
        return {};
    }
    constexpr int margin = 4; // cells that stay white around it, or readers do not find it
    const int cells = code->width + 2 * margin;
    Pixels pixels { width, height, std::vector<uint8_t>(size_t(width) * height * 4, 255) };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const int column = x * cells / width - margin, row = y * cells / height - margin;
            const bool isInside = column >= 0 && row >= 0 && column < code->width && row < code->width;
            if (isInside && code->data[row * code->width + column] & 1)
                std::fill_n(&pixels.rgba[(size_t(y) * width + x) * 4], 3, 0);
        }
    return pixels;
}

void RuntimeTool::ShakeScreen(bool isLightScreen, bool isShake, bool isRed)
{
    if (isShake && PageManager::Instance->currentPage) {
        const Ref<Object> page = PageManager::Instance->currentPage->object;
        const Vec2 home {}, out { 4, 4 }; // Every page stands there, whatever shook it just before.
        Sequence(MoveTo(page, home + out, 0.1f), MoveTo(page, home - out, 0.1f), MoveTo(page, home + out, 0.1f),
            MoveTo(page, home - out, 0.1f), MoveTo(page, home, 0.1f));
    }
    const Ref<Object> light = isLightScreen ? lightScreen() : nullptr;
    if (!light)
        return;
    light->Find<Picture>()->SetColor(isRed ? Color { 1, 0, 0 } : Color());
    light->SetActive(true);
    UIUtils::DelayExecuteAction(0.1f, [light] {
        if (light)
            light->SetActive(false);
    });
}

CALLS(RuntimeTool::ExitLogin, RuntimeTool::RecordTrack, RuntimeTool::AnalyisErrorCode, RuntimeTool::IsIllicitContent,
    RuntimeTool::RequestPhoneCodeC2S, RuntimeTool::RequestCheckRegisteredC2S, RuntimeTool::GetOfflineNode,
    RuntimeTool::GetUserLoginType, RuntimeTool::GetInteriorHeadSprite, RuntimeTool::GetHeadIcon,
    RuntimeTool::LoadHeadbyHeadIdOrUrl, RuntimeTool::EncodeString2QRCode, RuntimeTool::ShakeScreen)
