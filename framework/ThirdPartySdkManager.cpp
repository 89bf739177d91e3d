#include "framework/ThirdPartySdkManager.h"
#include "framework/Native.h"
#include "framework/TipManager.h"
#include "stage/PerRun.h"
#include "utils/Json.h"
#include "utils/LogUtils.h"

static constexpr std::string_view packageName = "com.vantoru.tivoraapp", bridge = "ThirdPartySdkManager";

struct Known {
    bool toWechat = false, toQQ = false;
    ThirdPartySdkManager::SignedIn wechatLoginAction, qqLoginAction; // of the latest one
};
static PerRun<Known> known;

// ---- Registration ----

void ThirdPartySdkManager::InitThirdParty()
{
    RegisterAppWechat();
    RegisterAppQQ();
}

bool ThirdPartySdkManager::RegisterAppWechat()
{
    if (!known->toWechat)
        known->toWechat = Native::CallBool(
            "wechat.WechatTool", "RegisterToWechat", { ids.wechatId, Native::Secret { ids.wechatSecret } });
    return known->toWechat;
}

void ThirdPartySdkManager::RegisterAppQQ()
{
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
    known->wechatLoginAction = std::move(action);
    Native::Listen(bridge, "WechatLoginCallback", [](const std::string& info) {
        LogUtils::Log("~~~~~~~~~~~~微信登录回调入口：");
        known->wechatLoginAction(info.empty() || IsFailure(info) ? std::nullopt : std::optional(info));
    });
    Native::Call("wechat.WechatLogin", "LoginWeChat", { std::string("app_wechat") });
}

void ThirdPartySdkManager::QQLogin(SignedIn action)
{
    if (!known->toQQ)
        return;
    known->qqLoginAction = std::move(action);
    Native::Listen(bridge, "QQLoginCallback", [](const std::string& info) {
        LogUtils::Log("~~~~~~~~~~~~qq登录回调：");
        known->qqLoginAction(info.empty() ? std::nullopt : std::optional(info));
    });
    Native::Call("qq.QQLogin", "LoginQQ");
}

// ---- The system ----

std::string ThirdPartySdkManager::GetAndroid_OAID() { return Native::CallText("Tool", "GetOAID"); }
std::string ThirdPartySdkManager::getChannelAndroid() { return Native::CallText("Tool", "getChannel"); }
void ThirdPartySdkManager::OpenURL(std::string_view url) { Native::Call("Tool", "OpenUrl", { std::string(url) }); }
void ThirdPartySdkManager::CopyToClipboard(std::string_view text)
{
    Native::Call("Tool", "CopyTextToClipboard", { std::string(text) });
}

void ThirdPartySdkManager::RequestInstallApk()
{
    if (Native::CallBool("Tool", "hasInstallApkPermission")) {
        if (installApkAction)
            installApkAction();
        return;
    }
    Native::Listen(bridge, "RequestInstallAPKPermissionCallback", [](const std::string&) { RequestInstallApk(); });
    Native::Call("Tool", "requestInstallApkPermission");
}

void ThirdPartySdkManager::InstallApk(std::string_view file)
{
    Native::Call("Tool", "InstallApk", { std::string(file) });
}

// ---- Stores, permissions ----

int NativeMarketTools::HasAnyMarket() { return Native::CallInt("MarketTool", "hasAnyMarketInstalled"); }

bool NativeMarketTools::OpenMarket(std::string_view package)
{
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
    return OpenOther(ThirdPartySdkManager::IsWechatInstalled(), "OpenWeChat", "30012000350");
}

bool NativeMarketTools::GotoQQ() { return OpenOther(ThirdPartySdkManager::IsQQInstalled(), "OpenQQ", "30012000440"); }

bool NativePermissionTool::RequestPermission(
    PermissionCode code, std::string_view answerObject, std::string_view answerMethod)
{
    return Native::CallBool("PermissionManager", "SetRequestPermission",
        { int(code), std::string(answerObject), std::string(answerMethod) });
}
