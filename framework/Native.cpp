#include "framework/Native.h"
#include "framework/BundleManager.h"
#include "framework/OpenAddress.h"
#include "framework/RuntimeTool.h"
#include "stage/Keyboard.h"
#include "stage/PerRun.h"
#include "stage/Screen.h"
#include "stage/lua/Lua.h"
#include "utils/MiscUtils.h"
#include <fmt/format.h>
#include <map>
#include <mutex>

static PerRun<std::vector<std::string>> calls;
static PerRun<std::map<std::string, Native::Hear>> listeners;

static std::mutex answersMutex;
static std::vector<std::pair<std::string, std::string>> answers;

static std::string TextOf(const Native::Value& value)
{
    if (const bool* yes = std::get_if<bool>(&value))
        return *yes ? "true" : "false";
    if (const int* number = std::get_if<int>(&value))
        return std::to_string(*number);
    if (const std::vector<int>* numbers = std::get_if<std::vector<int>>(&value))
        return fmt::format("{}", fmt::join(*numbers, " "));
    if (std::holds_alternative<Native::Secret>(value))
        return "***";
    if (const Native::Bytes* bytes = std::get_if<Native::Bytes>(&value))
        return fmt::format("{} bytes", bytes->data.size());
    const std::string* text = std::get_if<std::string>(&value);
    return text ? *text : "";
}

// What a desktop can do
static Native::Value OnDesktop(std::string_view name, const Native::Values& arguments)
{
    const std::string first = arguments.empty() ? "" : TextOf(arguments[0]);
    if (name == "Tool.getChannel")
        return MiscUtils::GetChannel();
    if (name == "Tool.CopyTextToClipboard")
        Clipboard::SetText(first);
    if (name == "Tool.hasInstallApkPermission")
        return true;
    if (name == "Tool.OpenUrl")
        return OpenAddress(first);
    if (name == "utils.MediumUtils.showGallery") // There is none.
        Native::Answer(first, "GetTakeImagePath", "Fail");
    return {};
}

Native::Value Native::Call(std::string_view nativeClass, std::string_view method, Values arguments)
{
    const std::string name = fmt::format("{}.{}", nativeClass, method);
    std::string told = name + "(";
    for (size_t i = 0; i < arguments.size(); ++i)
        told += (i ? ", " : "") + TextOf(arguments[i]);
    calls->push_back(told + ")");
    if (phone)
        if (Value value = phone(nativeClass, method, arguments); value.index() != 0)
            return value;
    return OnDesktop(name, arguments);
}

bool Native::CallBool(std::string_view nativeClass, std::string_view method, Values arguments)
{
    const Value value = Call(nativeClass, method, std::move(arguments));
    return std::holds_alternative<bool>(value) && std::get<bool>(value);
}

int Native::CallInt(std::string_view nativeClass, std::string_view method, Values arguments)
{
    const Value value = Call(nativeClass, method, std::move(arguments));
    return std::holds_alternative<int>(value) ? std::get<int>(value) : 0;
}

std::string Native::CallText(std::string_view nativeClass, std::string_view method, Values arguments)
{
    return TextOf(Call(nativeClass, method, std::move(arguments)));
}

const std::vector<std::string>& Native::Calls() { return *calls; }

// ---- Answers ----

void Native::Answer(std::string_view object, std::string_view method, std::string text)
{
    {
        const std::scoped_lock lock(answersMutex);
        answers.emplace_back(fmt::format("{}.{}", object, method), std::move(text));
    }
    Screen::Wake();
}

void Native::Listen(std::string_view object, std::string_view method, Hear hear)
{
    (*listeners)[fmt::format("{}.{}", object, method)] = std::move(hear);
}

void Native::Deliver()
{
    std::unique_lock lock(answersMutex);
    const auto now = std::exchange(answers, {});
    lock.unlock();
    for (const auto& [name, text] : now)
        if (const auto found = listeners->find(name); found != listeners->end())
            found->second(text);
}

bool MiscUtils::IsOnMobileData() { return Native::CallBool("Tool", "isOnMobileData"); }

static std::string DeviceNumber(std::string_view method, Native::Values arguments = {})
{
    return RuntimeTool::HasConsent() ? Native::CallText("DeviceTool", method, std::move(arguments)) : "";
}

std::string MiscUtils::GetDeviceMacAddress() { return DeviceNumber("getMacAddress"); }
std::string MiscUtils::GetAndroidId() { return DeviceNumber("getAndroidId"); }

std::string MiscUtils::GetDeviceIMEI_IDFA()
{
    const std::string first = DeviceNumber("getImei", { 0 });
    const std::string second = first.empty() ? "" : DeviceNumber("getImei", { 1 });
    return (first.empty() ? "" : first + ",") + (second.empty() ? "" : second + ",");
}

CALLS(MiscUtils::IsOnMobileData, MiscUtils::GetDeviceMacAddress, MiscUtils::GetDeviceIMEI_IDFA, MiscUtils::GetAndroidId)

// ---- For modules ----

static void ToLua(lua_State* lua, const Native::Value& value)
{
    std::visit(
        [lua]<class T>(const T& one) {
            if constexpr (std::is_same_v<T, std::monostate>)
                NothingToLua(lua);
            else
                ToLua(lua, one);
        },
        value);
}

template <> struct LuaReader<Native::Value> { // true, 7, "text" or { 1, 2 }
    static Native::Value Read(lua_State* lua, int at)
    {
        switch (lua_type(lua, at)) {
        case LUA_TBOOLEAN:
            return FromLua<bool>(lua, at);
        case LUA_TNUMBER:
            return FromLua<int>(lua, at);
        case LUA_TTABLE:
            return FromLua<std::vector<int>>(lua, at);
        default:
            return FromLua<std::string>(lua, at);
        }
    }
};

CALLS(Native::Call, Native::CallBool, Native::CallInt, Native::CallText, Native::Answer, Native::Listen)
