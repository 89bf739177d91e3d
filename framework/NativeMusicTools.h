#pragma once
#include "stage/PerRun.h"
#include <string>
#include <string_view>

// The player whose music goes on while the app is in the background.
struct NativeMusicTools {
    static void PlayMusic(std::string_view path); // a file; nothing happens when it plays already
    static void PauseMusic();
    static void ContinuePlay();
    static void StopMusic(bool clearTimer);
    static void SetMusicVolume(float volume);
    static void SetMusicLooping(bool isLoop);
    static int GetMusicLength(); // in milliseconds
    static void SeekToPosition(int milliseconds);
    static void SetStopTimer(double secondsFromNow);
    static void ClearStopTimer();
    static void ReleaseMusicPlayer();
};
