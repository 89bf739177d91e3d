#include "stage/Sound.h"
#include "stage/Clock.h"
#include "stage/PerRun.h"
#include <cmath>

COMPONENT(Sound, Component)

void SoundPlayer::Play(const Clip& clip, const Playback& how, float from)
{
    Stop();
    this->clip = clip;
    this->how = how;
    Start(from);
}

void SoundPlayer::Start(float from)
{
    sound = Mixer::Start(clip, how, from);
    if (endsAt > Clock::real)
        Mixer::StopAfter(sound, float(endsAt - Clock::real));
}

void SoundPlayer::Pause()
{
    if (!IsPlaying())
        return;
    pausedAt = Position();
    Mixer::Stop(sound);
}

void SoundPlayer::Resume()
{
    if (pausedAt >= 0)
        Start(std::exchange(pausedAt, -1));
}

void SoundPlayer::Stop()
{
    Mixer::Stop(sound);
    pausedAt = -1;
}

void SoundPlayer::StopAfter(float seconds)
{
    endsAt = seconds > 0 ? Clock::real + seconds : 0;
    Mixer::StopAfter(sound, seconds > 0 ? seconds : HUGE_VALF);
}

void SoundPlayer::Change(const Playback& how)
{
    this->how = how;
    Mixer::Change(sound, how);
}

bool SoundPlayer::IsPlaying() const { return pausedAt < 0 && Mixer::Position(sound); }
float SoundPlayer::Position() const { return pausedAt >= 0 ? pausedAt : Mixer::Position(sound).value_or(0); }

void SoundPlayer::SetPosition(float seconds)
{
    if (pausedAt >= 0)
        pausedAt = seconds;
    else if (IsPlaying())
        Play(clip, how, seconds);
}

SoundPlayer& BackgroundPlayer()
{
    static PerRun<SoundPlayer> player;
    return *player;
}

void PlaySound(std::string_view name, const Playback& how) { Mixer::Start(Clip::Find(name), how); }

void Sound::Play(const Clip& other)
{
    if (other)
        clip = other;
    player.Play(clip, How());
}

void Sound::Enabled()
{
    if (playsWhenShown)
        Play();
}
