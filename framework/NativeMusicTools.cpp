#include "framework/NativeMusicTools.h"
#include "framework/Native.h"
#include "framework/TipManager.h"
#include "stage/HotFix.h"
#include "stage/Script.h"
#include "stage/Sound.h"
#include "utils/Dates.h"
#include "utils/LogUtils.h"
#include <fmt/format.h>

namespace {
struct Music {
    std::string path; // the last one
    bool isPlaying = false, isWaiting = false, hasTimer = false;
    bool isLeft = false; // It plays again when the app is back.
    Playback how { .kind = SoundKind::Music };
};
}
static PerRun<Music> music;

template <class T> static void Log(std::string_view name, T value)
{
    LogUtils::Log(fmt::format("NativeMusicTools.{}({})", name, value));
}

void NativeMusicTools::PlayMusic(std::string_view path)
{
    HOTFIX_STATIC(path);
    if (music->path == path && music->isPlaying)
        return;
    Log("PlayMusic", path);
    music->path = path;
    music->how.volume = 1;
    BackgroundPlayer().Play(Clip::Open(music->path), music->how, 0);
    music->isPlaying = true;
    music->isWaiting = music->isLeft = false;
}

void NativeMusicTools::PauseMusic()
{
    HOTFIX_STATIC();
    LogUtils::Log("NativeMusicTools.PauseMusic");
    music->isPlaying = music->isLeft = false;
    BackgroundPlayer().Pause();
}

void NativeMusicTools::ContinuePlay()
{
    HOTFIX_STATIC();
    LogUtils::Log("NativeMusicTools.ContinuePlay");
    if (!music->isWaiting)
        BackgroundPlayer().Resume();
    music->isPlaying = true;
}

void NativeMusicTools::WaitForMore()
{
    HOTFIX_STATIC();
    music->isWaiting = true;
    BackgroundPlayer().Pause();
}

void NativeMusicTools::GoOnWith(std::string_view path)
{
    HOTFIX_STATIC(path);
    music->path = path;
    music->isWaiting = false;
    BackgroundPlayer().Play(Clip::Open(music->path), music->how, BackgroundPlayer().Position());
    if (!music->isPlaying)
        BackgroundPlayer().Pause();
    onWhole();
}

bool NativeMusicTools::IsWaiting() { return music->isWaiting; }

void NativeMusicTools::AppLeft(bool isAway)
{
    HOTFIX_STATIC(isAway);
    if (isAway && music->isPlaying && !music->hasTimer) {
        PauseMusic();
        music->isLeft = true;
    } else if (!isAway && music->isLeft) {
        music->isLeft = false;
        ContinuePlay();
    }
}

void NativeMusicTools::StopMusic(bool clearTimer)
{
    HOTFIX_STATIC(clearTimer);
    Log("StopMusic", clearTimer);
    music->isPlaying = music->isWaiting = music->isLeft = false;
    BackgroundPlayer().Stop();
    if (clearTimer)
        ClearStopTimer();
}

void NativeMusicTools::SetMusicVolume(float volume)
{
    HOTFIX_STATIC(volume);
    Log("SetMusicVolume", volume);
    music->how.volume = volume;
    BackgroundPlayer().Change(music->how);
}

void NativeMusicTools::SetMusicLooping(bool isLoop)
{
    HOTFIX_STATIC(isLoop);
    Log("SetMusicLooping", isLoop);
    constexpr float softly = 0.6f; // seconds
    music->how.loops = isLoop;
    music->how.fade = isLoop ? softly : 0; // What has no end has no beginning either.
    BackgroundPlayer().Change(music->how);
}

int NativeMusicTools::GetMusicLength() { return int(BackgroundPlayer().Playing().Seconds() * 1000); }
int NativeMusicTools::GetMusicPosition() { return int(BackgroundPlayer().Position() * 1000); }
void NativeMusicTools::SeekToPosition(int milliseconds)
{
    HOTFIX_STATIC(milliseconds);
    BackgroundPlayer().SetPosition(float(milliseconds) / 1000);
}

void NativeMusicTools::SetStopTimer(int64_t stopTime)
{
    HOTFIX_STATIC(stopTime);
    Native::Listen("NativeMusicTools", "SetStopTimerFail",
        [](const std::string&) { TipManager::OpenTip(TipType::AlertTip, "定时设置失败！设备定时任务过多"); });
    constexpr float atOnce = 0.1f;
    music->hasTimer = true;
    BackgroundPlayer().StopAfter(
        std::max(float(stopTime - MiscUtils::GetMillisecondsTimeStampByDateTime(Now())) / 1000, atOnce));
}

void NativeMusicTools::ClearStopTimer()
{
    HOTFIX_STATIC();
    music->hasTimer = false;
    BackgroundPlayer().StopAfter(0);
}

void NativeMusicTools::ReleaseMusicPlayer()
{
    HOTFIX_STATIC();
    LogUtils::Log("NativeMusicTools.ReleaseMusicPlayer");
    StopMusic(true);
    music = Music();
}

CALLS(NativeMusicTools::PlayMusic, NativeMusicTools::PauseMusic, NativeMusicTools::ContinuePlay,
    NativeMusicTools::WaitForMore, NativeMusicTools::GoOnWith, NativeMusicTools::IsWaiting, NativeMusicTools::AppLeft,
    NativeMusicTools::StopMusic, NativeMusicTools::SetMusicVolume, NativeMusicTools::SetMusicLooping,
    NativeMusicTools::GetMusicLength, NativeMusicTools::GetMusicPosition, NativeMusicTools::SeekToPosition,
    NativeMusicTools::ClearStopTimer, NativeMusicTools::ReleaseMusicPlayer)
