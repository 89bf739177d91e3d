#include "framework/NativeMusicTools.h"
#include "stage/Sound.h"
#include "utils/LogUtils.h"
#include <fmt/format.h>

struct Music {
    std::string path; // the last one
    bool isPlaying = false;
    Playback how { .kind = SoundKind::Music };
};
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
}

void NativeMusicTools::PauseMusic()
{
    LogUtils::Log("NativeMusicTools.PauseMusic");
    music->isPlaying = false;
    BackgroundPlayer().Pause();
}

void NativeMusicTools::ContinuePlay()
{
    LogUtils::Log("NativeMusicTools.ContinuePlay");
    BackgroundPlayer().Resume();
    music->isPlaying = true;
}

void NativeMusicTools::StopMusic(bool clearTimer)
{
    Log("StopMusic", clearTimer);
    music->isPlaying = false;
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
    music->how.loops = isLoop;
    BackgroundPlayer().Change(music->how);
}

int NativeMusicTools::GetMusicLength() { return int(BackgroundPlayer().Playing().Seconds() * 1000); }
void NativeMusicTools::SeekToPosition(int milliseconds) { BackgroundPlayer().SetPosition(float(milliseconds) / 1000); }
void NativeMusicTools::SetStopTimer(double secondsFromNow) { BackgroundPlayer().StopAfter(float(secondsFromNow)); }
void NativeMusicTools::ClearStopTimer() { BackgroundPlayer().StopAfter(0); }

void NativeMusicTools::ReleaseMusicPlayer()
{
    LogUtils::Log("NativeMusicTools.ReleaseMusicPlayer");
    BackgroundPlayer().Stop();
    music = Music();
}
