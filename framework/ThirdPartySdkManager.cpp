#include "framework/ThirdPartySdkManager.h"
#include "framework/Native.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/Script.h"
#include "utils/Json.h"
#include "utils/LogUtils.h"
#include <fmt/format.h>

static constexpr std::string_view packageName = "com.vantoru.tivoraapp", bridge = "ThirdPartySdkManager";

namespace {
struct Known {
    bool toWechat = false, toQQ = false;
    ThirdPartySdkManager::SignedIn wechatLoginAction, qqLoginAction; // of the latest one
};
}
static PerRun<Known> known;

// ---- Registration ----

void ThirdPartySdkManager::InitThirdParty()
{
    HOTFIX_STATIC();
    Native::Listen("NativePhotosTool", "LogMessage",
        [](const std::string& text) { LogUtils::Log("NativePhotosTool.LogMessage: " + text); });
}

bool ThirdPartySdkManager::RegisterAppWechat()
{
    HOTFIX_STATIC();
    if (!known->toWechat)
        known->toWechat = Native::CallBool(
            "wechat.WechatTool", "RegisterToWechat", { ids.wechatId, Native::Secret { ids.wechatSecret } });
    return known->toWechat;
}

void ThirdPartySdkManager::RegisterAppQQ()
{
    HOTFIX_STATIC();
    if (!std::exchange(known->toQQ, true))
        Native::Call("qq.QQTool", "RegisterToQQ", { ids.qqId });
}

bool ThirdPartySdkManager::IsWechatInstalled() { return Native::CallBool("wechat.WechatTool", "IsWechatInstalled"); }
bool ThirdPartySdkManager::IsQQInstalled() { return Native::CallBool("qq.QQTool", "IsQQInstalled"); }

// ---- Signing in ----

static bool IsFailure(const std::string& info)
{
    const Result<Json> answer = Json::Parse(info);
    return !answer || !answer->TryGetString("errcode", "").empty();
}

void ThirdPartySdkManager::WechatLogin(SignedIn action)
{
    HOTFIX_STATIC(action);
    RegisterAppWechat();
    known->wechatLoginAction = std::move(action);
    Native::Listen(bridge, "WechatLoginCallback", [](const std::string& info) {
        LogUtils::Log("~~~~~~~~~~~~微信登录回调入口：");
        if (const SignedIn action = known->wechatLoginAction) // A copy: it may ask again.
            action(info.empty() || IsFailure(info) ? std::nullopt : std::optional(info));
    });
    Native::Call("wechat.WechatLogin", "LoginWeChat", { std::string("app_wechat") });
}

void ThirdPartySdkManager::QQLogin(SignedIn action)
{
    HOTFIX_STATIC(action);
    RegisterAppQQ();
    known->qqLoginAction = std::move(action);
    Native::Listen(bridge, "QQLoginCallback", [](const std::string& info) {
        LogUtils::Log("~~~~~~~~~~~~qq登录回调：");
        if (const SignedIn action = known->qqLoginAction)
            action(info.empty() ? std::nullopt : std::optional(info));
    });
    Native::Call("qq.QQLogin", "LoginQQ");
}

bool ThirdPartySdkManager::HasApple() { return Native::CallBool("apple.AppleLogin", "HasApple"); }

void ThirdPartySdkManager::LoginWithApple(std::function<void(const AppleAnswer&)> action)
{
    HOTFIX_STATIC(action);
    Native::Listen(bridge, "OnAppleLogin", [action = std::move(action)](const std::string& info) {
        constexpr int unknown = 1000;
        AppleAnswer told { .error = unknown };
        if (const Result<Json> answer = Json::Parse(info))
            told = { answer->TryGetInt("error", 0), answer->TryGetString("userId", ""),
                answer->TryGetString("displayName", ""), answer->TryGetString("email", ""),
                answer->TryGetString("identityToken", ""), answer->TryGetInt("realUserStatus", 0),
                answer->TryGetInt("credentialState", 0) };
        // Without what names the person or signs it in
        LogUtils::Log(fmt::format("收到苹果登陆回调，接受信息:realUserStatus={} error={} credentialState={}",
            told.realUserStatus, told.error, told.credentialState));
        if (!told.error && told.userId.empty())
            told.error = unknown;
        if (action)
            action(told);
    });
    Native::Call("apple.AppleLogin", "Login");
}

void ThirdPartySdkManager::LoginWithHUAWEI(std::function<void(const HUAWEI::UserInfo&)> action)
{
    HOTFIX_STATIC(action);
    HUAWEIManager::Login([action = std::move(action)](const HUAWEI::SDKCallBack& answer) {
        constexpr float pause = 0.2f;
        UIUtils::DelayExecuteAction(pause, [answer, action] {
            const Result<Json> person = Json::Parse(answer.result);
            if (!answer.isSuccess || !person)
                return TipManager::OpenTip(TipType::SimpleTip, "30012000200");
            if (action)
                action({ answer.result, person->TryGetString("openId", ""), person->TryGetString("unionId", ""),
                    person->TryGetString("displayName", ""), person->TryGetString("photoUriString", ""),
                    person->TryGetString("gender", "") });
        });
    });
}

void ThirdPartySdkManager::LoginOutWithHUAWEI(std::function<void(bool)> action)
{
    HOTFIX_STATIC(action);
    HUAWEIManager::LoginOut([action = std::move(action)](const HUAWEI::SDKCallBack& answer) {
        if (action)
            action(answer.isSuccess);
    });
}

// ---- The system ----

std::string ThirdPartySdkManager::GetAndroid_OAID() { return Native::CallText("Tool", "GetOAID"); }
std::string ThirdPartySdkManager::getChannelAndroid() { return Native::CallText("Tool", "getChannel"); }
bool ThirdPartySdkManager::OpenURL(std::string_view url)
{
    HOTFIX_STATIC(url);
    return Native::CallBool("Tool", "OpenUrl", { std::string(url) });
}
void ThirdPartySdkManager::CopyToClipboard(std::string_view text)
{
    HOTFIX_STATIC(text);
    Native::Call("Tool", "CopyTextToClipboard", { std::string(text) });
}

void ThirdPartySdkManager::RefreshWidget(std::string_view calendar)
{
    HOTFIX_STATIC(calendar);
    LogUtils::Log("<color=red>向原生发送训练数据-----》》》</color>" + std::string(calendar));
}

void ThirdPartySdkManager::RequestInstallApk()
{
    HOTFIX_STATIC();
    if (Native::CallBool("Tool", "hasInstallApkPermission")) {
        installApkAction();
        return;
    }
    RequestInstallApkPermission();
}

void ThirdPartySdkManager::RequestInstallApkPermission()
{
    HOTFIX_STATIC();
    Native::Listen(bridge, "RequestInstallAPKPermissionCallback", [](const std::string&) { RequestInstallApk(); });
    Native::Call("Tool", "requestInstallApkPermission");
}

void ThirdPartySdkManager::InstallApk(std::string_view file)
{
    HOTFIX_STATIC(file);
    Native::Call("Tool", "InstallApk", { std::string(file) });
}

// ---- Stores, permissions ----

int NativeMarketTools::HasAnyMarket() { return Native::CallInt("MarketTool", "hasAnyMarketInstalled"); }

bool NativeMarketTools::OpenMarket(std::string_view package)
{
    HOTFIX_STATIC(package);
    if (HasAnyMarket() == 0)
        return false;
    const std::string_view name = package.empty() ? packageName : package;
    Native::Call("MarketTool", "OpenMarket", { "market://details?id=" + std::string(name), std::string() });
    return true;
}

static bool OpenOther(bool isInstalled, std::string_view method, std::string_view missing)
{
    if (isInstalled)
        Native::Call("MarketTool", method);
    else
        TipManager::OpenTip(TipType::SimpleTip, missing);
    return isInstalled;
}

bool NativeMarketTools::Go2Wechat()
{
    HOTFIX_STATIC();
    return OpenOther(ThirdPartySdkManager::IsWechatInstalled(), "OpenWeChat", "30012000350");
}

bool NativeMarketTools::GotoQQ()
{
    HOTFIX_STATIC();
    return OpenOther(ThirdPartySdkManager::IsQQInstalled(), "OpenQQ", "30012000440");
}

bool NativePermissionTool::HasPermission(PermissionCode code)
{
    HOTFIX_STATIC(code);
    return !Native::phone || Native::CallBool("PermissionManager", "HasPermission", { int(code) });
}

bool NativePermissionTool::RequestPermission(
    PermissionCode code, std::string_view answerObject, std::string_view answerMethod)
{
    HOTFIX_STATIC(code, answerObject, answerMethod);
    return RequestPermission(std::vector { code }, answerObject, answerMethod);
}

bool NativePermissionTool::RequestPermission(
    const std::vector<PermissionCode>& codes, std::string_view answerObject, std::string_view answerMethod)
{
    HOTFIX_STATIC(codes, answerObject, answerMethod);
    std::vector<int> numbers;
    for (const PermissionCode code : codes)
        numbers.push_back(int(code));
    return !numbers.empty()
        && Native::CallBool("PermissionManager", "SetRequestPermission",
            { numbers, std::string(answerObject), std::string(answerMethod) });
}

CALLS(ThirdPartySdkManager::InitThirdParty, ThirdPartySdkManager::RegisterAppWechat,
    ThirdPartySdkManager::RegisterAppQQ, ThirdPartySdkManager::IsWechatInstalled, ThirdPartySdkManager::IsQQInstalled,
    ThirdPartySdkManager::WechatLogin, ThirdPartySdkManager::QQLogin, ThirdPartySdkManager::HasApple,
    ThirdPartySdkManager::LoginWithApple, ThirdPartySdkManager::LoginWithHUAWEI,
    ThirdPartySdkManager::LoginOutWithHUAWEI, ThirdPartySdkManager::GetAndroid_OAID,
    ThirdPartySdkManager::getChannelAndroid, ThirdPartySdkManager::CopyToClipboard, ThirdPartySdkManager::RefreshWidget,
    ThirdPartySdkManager::OpenURL, ThirdPartySdkManager::RequestInstallApk,
    ThirdPartySdkManager::RequestInstallApkPermission, ThirdPartySdkManager::InstallApk)

CALLS(NativeMarketTools::HasAnyMarket, NativeMarketTools::OpenMarket, NativeMarketTools::Go2Wechat,
    NativeMarketTools::GotoQQ)

CALLS(NativePermissionTool::HasPermission)
static const HotModule::Word identifier { "ConstantUtils.BundleIdentifier", [] { return std::string(packageName); } };
