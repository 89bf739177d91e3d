#include "framework/HUAWEIManager.h"
#include "framework/Native.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/Script.h"
#include "utils/Json.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"
#include <algorithm>
#include <fmt/format.h>

static constexpr std::string_view manager = "huawei.HUAWEISDKManager", bridge = "HUAWEIManager";

bool HUAWEI::Tool::IsPhoneModel(std::string_view text)
{
    const auto isSame = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    const std::string model = MiscUtils::GetDeviceModel();
    return text.empty() || !std::ranges::search(model, text, isSame).empty();
}

static std::string TextOf(bool value) { return value ? "True" : "False"; }

// The phone's answers come as texts: {"result": true, "info": "…", "failed": -1}
static HUAWEI::SDKCallBack Read(const std::string& text)
{
    const Result<Json> answer = Json::Parse(text);
    if (!answer)
        return {};
    return { answer->TryGetString("result", "") == "True", answer->TryGetString("info", ""),
        answer->TryGetInt("failed", -1) };
}

static void Init()
{
    static PerRun<bool> isReady { false };
    if (std::exchange(*isReady, true))
        return;
    LogUtils::Log("huawei华为初始化触发");
    Native::Listen(bridge, "InitBack", [](const std::string& text) {
        const HUAWEI::SDKCallBack answer = Read(text);
        LogUtils::Log("huawei华为初始化回调 " + TextOf(answer.isSuccess) + "  resultInfo=" + answer.result);
    });
    Native::Call(manager, "Init");
}

static void Ask(
    std::string_view method, HUAWEIManager::Heard heard, std::function<void(const HUAWEI::SDKCallBack&)> log)
{
    Init();
    Native::Listen(bridge, std::string(method) + "Back", [heard = std::move(heard), log](const std::string& text) {
        const HUAWEI::SDKCallBack answer = Read(text);
        if (log)
            log(answer);
        if (heard)
            heard(answer);
    });
}

void HUAWEIManager::Login(Heard completion)
{
    HOTFIX_STATIC(completion);
    LogUtils::Log("huawei华为登录点击");
    Ask("Login", std::move(completion), [](const HUAWEI::SDKCallBack& answer) { // without the person's data
        LogUtils::Log(
            fmt::format("huawei华为登录回调 result={}  failedInfo={}", TextOf(answer.isSuccess), answer.failed));
    });
    Native::Call(manager, "Login");
}

void HUAWEIManager::LoginOut(Heard completion)
{
    HOTFIX_STATIC(completion);
    Ask("LoginOut", std::move(completion), nullptr);
    Native::Call(manager, "LoginOut");
}

void HUAWEIManager::CheckUpdateForce(Heard action)
{
    HOTFIX_STATIC(action);
    LogUtils::Log("huawei华为检测强更");
    Ask("CheckUpdateForce", std::move(action), [](const HUAWEI::SDKCallBack& answer) {
        LogUtils::Log(fmt::format("huawei华为检测强更回调 {}  resultInfo={}  failedInfo={}", TextOf(answer.isSuccess),
            answer.result, answer.failed));
    });
    Native::Call(manager, "CheckUpdate");
}

void HUAWEIManager::UpdateForce()
{
    HOTFIX_STATIC();
    Init();
    LogUtils::Log("huawei华为触发强更执行 ");
    Native::Call(manager, "UpdateForce");
}

static const HotModule::Word words[] = {
    { "HUAWEIManager.Init", Init },
    { "HUAWEI.Tool.IsPhoneModel", [](std::string text) { return HUAWEI::Tool::IsPhoneModel(text); } },
};
CALLS(HUAWEIManager::Login, HUAWEIManager::LoginOut, HUAWEIManager::CheckUpdateForce, HUAWEIManager::UpdateForce)
