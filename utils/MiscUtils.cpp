#include "utils/MiscUtils.h"
#include "stage/PerRun.h"
#include "stage/Script.h"
#include "utils/Folders.h"
#include "utils/Preferences.h"
#include <arpa/inet.h>
#include <array>
#include <charconv>
#include <filesystem>
#include <fmt/ranges.h>
#include <ifaddrs.h>
#include <memory>
#include <net/if.h>
#include <random>
#include <sys/utsname.h>

// ---- Versions ----

static std::array<int, 3> NumbersOf(std::string_view version)
{
    std::array<int, 3> numbers {};
    for (int& number : numbers) {
        const std::string_view part = version.substr(0, version.find('.'));
        std::from_chars(part.data(), part.data() + part.size(), number);
        version.remove_prefix(std::min(part.size() + 1, version.size()));
    }
    return numbers;
}

bool MiscUtils::IsVersion(std::string_view text)
{
    const std::array<int, 3> numbers = NumbersOf(text);
    return fmt::format("{}", fmt::join(numbers, ".")) == text;
}

std::string MiscUtils::GetVersionName()
{
    const std::string stored = Preferences::GetText("versionNo");
    return IsVersion(stored) && NumbersOf(stored) > NumbersOf(APP_VERSION) ? stored : APP_VERSION;
}

std::string MiscUtils::GetInstalledVersion() { return APP_VERSION; }

std::string MiscUtils::GetBigVersionName()
{
    const std::string name = GetVersionName();
    return name.substr(0, name.rfind('.') + 1) + "0";
}

int MiscUtils::CheckVersion(std::string_view version1, std::string_view version2)
{
    if (version1 == "2.6.0" && version2 == "2.7.0") // These two speak the same language.
        return 0;
    const auto order = NumbersOf(version1) <=> NumbersOf(version2);
    return order > 0 ? 1 : order < 0 ? -1 : 0;
}

// ---- Channel ----

static std::string channel = APP_CHANNEL;

void MiscUtils::SetChannel(std::string_view name) { channel = name; }

std::string MiscUtils::GetChannel()
{
    const size_t first = channel.find_first_not_of(" \t"), last = channel.find_last_not_of(" \t");
    return first == channel.npos ? "Test" : channel.substr(first, last - first + 1);
}

template <class... T> static bool IsChannel(T... names)
{
    const std::string channel = MiscUtils::GetChannel();
    return ((channel == names) || ...);
}

bool RuntimeTool::IsTestChannel() { return IsChannel("Test", "Test666"); }
bool RuntimeTool::IsTestOnlineChannel() { return IsChannel("TestOnline"); }
bool RuntimeTool::IsPreChannel() { return IsChannel("PreAndroid", "PreIOS"); }
bool RuntimeTool::IsHuaWeiChannel() { return IsChannel("HuaWei"); }
bool RuntimeTool::IsVivoChannel() { return IsChannel("Vivo"); }
bool RuntimeTool::IsBBKChannel() { return IsChannel("BBK"); }
bool RuntimeTool::IsAppStoreExamineChannel() { return IsChannel("AppStoreExamine"); }

// ---- Device ----

static PerRun<std::string> knownIdentifier;
static PerRun<bool> isStored { false };

// In a file of its own: it outlives the preferences, so that a guest finds his stars again.
static Path IdentifierFile() { return Folders::Data() + "/device"; }

std::string MiscUtils::GetDeviceUniqueIdentifier()
{
    std::string& identifier = *knownIdentifier;
    if (*isStored)
        return identifier;
    const Path file = IdentifierFile();
    if (identifier.empty())
        if (const Result<std::string> stored = ReadFile(file); stored && stored->size() == 32) {
            isStored = true;
            return identifier = *stored;
        }
    std::random_device random; // Not the stage's source: two devices must never be the same one.
    while (identifier.size() < 32)
        identifier += "0123456789abcdef"[random() % 16];
    isStored = bool(WriteFile(file, identifier)); // Else it is tried again at the next question.
    return identifier;
}

void MiscUtils::ForgetDeviceUniqueIdentifier()
{
    std::error_code isMissing;
    std::filesystem::remove(IdentifierFile(), isMissing);
    knownIdentifier->clear();
    isStored = false;
}

static utsname System()
{
    utsname system {};
    uname(&system);
    return system;
}

std::string MiscUtils::GetDeviceModel() { return System().machine; }
std::string MiscUtils::GetSystemVersion() { return std::string(System().sysname) + " " + System().release; }

template <class F> static void ForInterfaces(F&& look)
{
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0)
        return;
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
    for (const ifaddrs* one = first; one; one = one->ifa_next)
        if (one->ifa_addr)
            look(*one);
}

std::string MiscUtils::GetIP(int addressType)
{
    const int family = addressType == 1 ? AF_INET : AF_INET6;
    std::string address, interface;
    ForInterfaces([&](const ifaddrs& one) {
        if (one.ifa_addr->sa_family != family || interface == one.ifa_name)
            return;
        interface = one.ifa_name;
        char text[INET6_ADDRSTRLEN] = "";
        const void* bytes = family == AF_INET
            ? static_cast<const void*>(&reinterpret_cast<const sockaddr_in*>(one.ifa_addr)->sin_addr)
            : &reinterpret_cast<const sockaddr_in6*>(one.ifa_addr)->sin6_addr;
        address = inet_ntop(family, bytes, text, sizeof text) ? text : "";
    });
    return address;
}

bool MiscUtils::IsNetworkConnecting()
{
    if (*staysOffline)
        return false;
    if (networkState)
        return networkState();
    bool isUp = false;
    ForInterfaces([&isUp](const ifaddrs& one) {
        isUp |= (one.ifa_flags & IFF_RUNNING) && !(one.ifa_flags & IFF_LOOPBACK)
            && (one.ifa_addr->sa_family == AF_INET || one.ifa_addr->sa_family == AF_INET6);
    });
    return isUp;
}

CALLS(MiscUtils::GetVersionName, MiscUtils::GetInstalledVersion, MiscUtils::GetBigVersionName, MiscUtils::IsVersion,
    MiscUtils::CheckVersion, MiscUtils::GetChannel, MiscUtils::GetCurrentPlatform, MiscUtils::GetPlatform,
    MiscUtils::GetDeviceUniqueIdentifier, MiscUtils::GetDeviceModel, MiscUtils::GetSystemVersion, MiscUtils::GetIP,
    MiscUtils::IsNetworkConnecting)

CALLS(RuntimeTool::IsTestChannel, RuntimeTool::IsTestOnlineChannel, RuntimeTool::IsPreChannel,
    RuntimeTool::IsHuaWeiChannel, RuntimeTool::IsVivoChannel, RuntimeTool::IsBBKChannel,
    RuntimeTool::IsAppStoreExamineChannel)
