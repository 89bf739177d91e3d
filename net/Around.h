/*
 * Gives the network code its session, folders, channel, dialogs and sounds under one set of names.
 * If framework/Session.h can be included, the framework's headers supply them; otherwise the small
 * types below do, where dialogs, sounds and logging out do nothing. The choice is made when
 * compiling, so whatever the network calls must fit both branches.
 */
#pragma once
// What the network asks of the framework.
#if __has_include("framework/Session.h")
#include "framework/AudioManager.h"
#include "framework/CommonConfigManager.h"
#include "framework/EternalAppObject.h"
#include "framework/Folders.h"
#include "framework/LoadingPnl.h"
#include "framework/MiscUtils.h"
#include "framework/RuntimeTool.h"
#include "framework/Session.h"
#include "framework/TipManager.h"
#else // Until the framework stands, the least that a test needs.
#include "stage/Event.h"
#include "stage/Object.h"
#include "stage/PerRun.h"
#include "utils/Files.h"
#include "utils/Json.h"

struct Session {
    static inline PerRun<std::string> token, userId;
};
struct Folders {
    // The current directory, until SetData names another.
    static inline Path data = ".";
    static const Path& Data() { return data; }
    static void SetData(const Path& folder) { data = folder; }
};
namespace MiscUtils {
// Left empty it counts as connected; a test gives it a function that returns false to play without
// a network.
inline std::function<bool()> networkState;
inline bool IsNetworkConnecting() { return !networkState || networkState(); }
inline std::string GetVersionName() { return "2.7.0"; }
inline std::string GetBigVersionName() { return "2.7.0"; }
inline std::string& ChannelHere()
{
    // A static in an inline function is one object for the whole program, so what SetChannel
    // writes in one source file GetChannel reads in another.
    static std::string channel = "own";
    return channel;
}
inline std::string GetChannel() { return ChannelHere(); }
inline void SetChannel(std::string_view channel) { ChannelHere() = channel; }
inline std::string GetDeviceUniqueIdentifier() { return "device"; }
constexpr std::string_view GetCurrentPlatform() { return "Android"; }
constexpr int GetPlatform() { return 1; }
}
namespace RuntimeTool {
// Goes by the beginning, so TestOnline is a test channel as well. The default, own, is neither a
// test nor a pre channel.
inline bool IsTestChannel() { return MiscUtils::GetChannel().starts_with("Test"); }
inline bool IsTestOnlineChannel() { return MiscUtils::GetChannel() == "TestOnline"; }
inline bool IsPreChannel() { return MiscUtils::GetChannel().starts_with("Pre"); }
inline void AnalyisErrorCode(int, std::string_view = "") { }
inline void ExitLogin() { }
inline std::function<void(bool)> registeredCallback;
}
enum class TipType { ChooseTip, AlertTip, SimpleTip };
struct TipManager {
    // Calls neither function, so code that goes on from a choice in the tip does not go on here.
    static void OpenTip(TipType, std::string_view, float = 0, std::function<void()> = nullptr,
        std::function<void()> = nullptr, std::string_view = "确定", std::string_view = "取消")
    {
    }
};
struct LoadingPnl {
    static void OpenLoadingPnl(std::string_view = "", float = 0.5f) { }
    static void CloseLoading() { }
};
struct AudioManager {
    static AudioManager* Instance()
    {
        // Made at the first call, so the pointer is not null.
        static AudioManager one;
        return &one;
    }
    void PlayTempSound(std::string_view) { }
};
struct CommonConfigManager {
    // Null for each name, so a caller must manage without the data.
    static const Json* GetCacheData(std::string_view) { return nullptr; }
};
struct EternalAppObject {
    // Null until a test sets it, unlike AudioManager::Instance().
    static inline EternalAppObject* Instance = nullptr;
    void EnterGame(bool) { }
    void Quit() { }
    bool isLocalVersion = false;
};
#endif
