#include "framework/NativeMusicTools.h"
#include "framework/Native.h"
#include "framework/TipManager.h"
#include "stage/Sound.h"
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
    if (music->path == path && music->isPlaying)
        return;
    Log("PlayMusic", path);
    music->path = path;
    music->how.volume = 1;
    BackgroundPlayer().Play(Clip::Open(music->path), music->how);
    music->isPlaying = true;
    music->isWaiting = music->isLeft = false;
}

void NativeMusicTools::PauseMusic()
{
    LogUtils::Log("NativeMusicTools.PauseMusic");
    music->isPlaying = music->isLeft = false;
    BackgroundPlayer().Pause();
}

void NativeMusicTools::ContinuePlay()
{
    LogUtils::Log("NativeMusicTools.ContinuePlay");
    if (!music->isWaiting)
        BackgroundPlayer().Resume();
    music->isPlaying = true;
}

void NativeMusicTools::WaitForMore()
{
    music->isWaiting = true;
    BackgroundPlayer().Pause();
}

void NativeMusicTools::GoOnWith(std::string_view path)
{
    music->path = path;
    music->isWaiting = false;
    BackgroundPlayer().Play(Clip::Open(music->path), music->how, BackgroundPlayer().Position());
    if (!music->isPlaying)
        BackgroundPlayer().Pause();
}

bool NativeMusicTools::IsWaiting() { return music->isWaiting; }

void NativeMusicTools::AppLeft(bool isAway)
{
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
    Log("StopMusic", clearTimer);
    music->isPlaying = music->isWaiting = music->isLeft = false;
    BackgroundPlayer().Stop();
    if (clearTimer)
        ClearStopTimer();
}

void NativeMusicTools::SetMusicVolume(float volume)
{
    Log("SetMusicVolume", volume);
    music->how.volume = volume;
    BackgroundPlayer().Change(music->how);
}

void NativeMusicTools::SetMusicLooping(bool isLoop)
{
    Log("SetMusicLooping", isLoop);
    constexpr float softly = 0.6f; // seconds
    music->how.loops = isLoop;
    music->how.fade = isLoop ? softly : 0; // What has no end has no beginning either.
    BackgroundPlayer().Change(music->how);
}

int NativeMusicTools::GetMusicLength() { return int(BackgroundPlayer().Playing().Seconds() * 1000); }
int NativeMusicTools::GetMusicPosition() { return int(BackgroundPlayer().Position() * 1000); }
void NativeMusicTools::SeekToPosition(int milliseconds) { BackgroundPlayer().SetPosition(float(milliseconds) / 1000); }

void NativeMusicTools::SetStopTimer(double secondsFromNow)
{
    Native::Listen("NativeMusicTools", "SetStopTimerFail",
        [](const std::string&) { TipManager::OpenTip(TipType::AlertTip, "定时设置失败！设备定时任务过多"); });
    music->hasTimer = secondsFromNow > 0;
    BackgroundPlayer().StopAfter(float(secondsFromNow));
}

void NativeMusicTools::ClearStopTimer() { SetStopTimer(0); }

void NativeMusicTools::ReleaseMusicPlayer()
{
    LogUtils::Log("NativeMusicTools.ReleaseMusicPlayer");
    StopMusic(true);
    music = Music();
}
