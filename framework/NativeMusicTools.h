#pragma once
#include "stage/Event.h"
#include "stage/PerRun.h"
#include <cstdint>
#include <string>
#include <string_view>

// The player whose music goes on while the app is in the background.
struct NativeMusicTools {
    static void PlayMusic(std::string_view path); // a file; nothing happens when it plays already
    static void PauseMusic();
    static void ContinuePlay();
    // While a file is still on its way: the player holds where what has come ends, and goes on when there is more.
    static void WaitForMore();
    static void GoOnWith(std::string_view path); // all of it
    static inline Event<> onWhole;               // It has come, and is kept.
    static bool IsWaiting();
    // Nobody hears it while the app is away, unless a timer will stop it: with that one a child falls asleep.
    static void AppLeft(bool isAway);
    static void StopMusic(bool clearTimer);
    static void SetMusicVolume(float volume);
    static void SetMusicLooping(bool isLoop);
    static int GetMusicLength();   // in milliseconds
    static int GetMusicPosition(); // the same
    static void SeekToPosition(int milliseconds);
    static void SetStopTimer(int64_t stopTime); // in milliseconds since 1970
    static void ClearStopTimer();
    static void ReleaseMusicPlayer();
};
