#pragma once
#include "stage/Hook.h"
#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// The phone's own side of the app: signing in with other apps, markets, photos, permissions. Each part of it is a class
// with methods, named as on the phone. A desktop has some of them; the rest answers like a phone without that service.
struct Native {
    struct Secret { // goes to the phone, and into no log
        std::string text;
    };
    struct Bytes { // of a file
        std::string data;
    };
    using Value = std::variant<std::monostate, bool, int, std::string, Secret, Bytes, std::vector<int>>;
    using Values = std::vector<Value>;

    static Value Call(std::string_view nativeClass, std::string_view method, Values arguments = {});
    static bool CallBool(std::string_view nativeClass, std::string_view method, Values arguments = {});
    static int CallInt(std::string_view nativeClass, std::string_view method, Values arguments = {});
    static std::string CallText(std::string_view nativeClass, std::string_view method, Values arguments = {});

    // What the phone answers later, by the names of the app's object and its method. Delivered on the main thread, in
    // order; any thread may send.
    static void Answer(std::string_view object, std::string_view method, std::string text = {});
    using Hear = std::function<void(const std::string& text)>;
    static void Listen(std::string_view object, std::string_view method, Hear hear);
    static void Deliver(); // once a frame

    // Every call of this run as "Tool.OpenUrl(https://…)", for scripts
    static const std::vector<std::string>& Calls();
    // A phone, or a script that plays one: a value in place of the desktop's, or monostate to leave it to that.
    static inline Hook<Value(std::string_view nativeClass, std::string_view method, const Values&)> phone;
};

namespace MiscUtils {
bool IsOnMobileData(); // never on a desktop
// Numbers of the device. Without the parents' consent nobody asks for them; empty where the system tells none.
std::string GetDeviceMacAddress();
std::string GetDeviceIMEI_IDFA(); // each with a comma behind it
std::string GetAndroidId();
}
