#pragma once
#include "stage/Component.h"
#include "stage/Mixer.h"

// Plays one clip at a time, and can be asked where it is.
class SoundPlayer {
public:
    // In place of what it played. Without a second to begin at, music that comes round goes on where it stopped.
    void Play(const Clip& clip, const Playback& how, std::optional<float> from = {});
    void Pause();
    void Resume();
    void Stop();
    void StopAfter(float seconds); // of real time, whatever it plays then; works while the app sleeps; 0: not any more
    void Change(const Playback& how);

    bool IsPlaying() const; // A muted one plays, too, and ends in its time.
    float Position() const; // in seconds; 0 when it has ended
    void SetPosition(float seconds);
    const Clip& Playing() const { return clip; }

private:
    Clip clip;
    Playback how;
    uint32_t sound = 0;
    float pausedAt = -1;
    double endsAt = 0; // by the real clock; 0: not by itself

    void Start(float from);
};

// The one player without an object: its music goes on from page to page, and while the app has no focus.
//     BackgroundPlayer().Play(Clip::Open(file), { .kind = SoundKind::Music, .loops = true });
SoundPlayer& BackgroundPlayer();

// A short sound that nobody needs to stop. As many as wanted may sound at once.
void PlaySound(std::string_view name, const Playback& how = {});

// A source of sound in the scene. It falls silent when its object is hidden or destroyed.
class Sound : public Component {
public:
    FIELDS(clip, kind, volume, pitch, isMuted, loops, playsWhenShown)
    METHODS(Play, Pause, Resume, Stop, IsPlaying, Position, SetPosition, Length, SetVolume, SetPitch, SetMuted,
        SetLoops, GetClip, Volume, Pitch, IsMuted, Loops, SetKind)

    void Play(const Clip& other = {}); // from the beginning; none: the one that it has
    void Pause() { player.Pause(); }
    void Resume() { player.Resume(); }
    void Stop() { player.Stop(); }

    bool IsPlaying() const { return player.IsPlaying(); }
    float Position() const { return player.Position(); } // in seconds of the clip
    void SetPosition(float seconds) { player.SetPosition(seconds); }
    float Length() const { return clip.Seconds(); }

    const Clip& GetClip() const { return clip; }
    float Volume() const { return volume; }
    float Pitch() const { return pitch; }
    bool IsMuted() const { return isMuted; }
    bool Loops() const { return loops; }
    void SetVolume(float value) { Set(volume, value); }
    void SetPitch(float value) { Set(pitch, value); }
    void SetMuted(bool value) { Set(isMuted, value); }
    void SetLoops(bool value) { Set(loops, value); }
    void SetKind(SoundKind value) { Set(kind, value); }

    void Enabled() override;
    void Disabled() override { Stop(); }
    void Changed() override { player.Change(How()); }

private:
    Playback How() const { return { kind, volume, pitch, isMuted, loops }; }
    template <class T> void Set(T& field, T value)
    {
        field = value;
        Changed();
    }

    Clip clip;
    SoundKind kind = SoundKind::Effect;
    float volume = 1, pitch = 1;
    bool isMuted = false, loops = false, playsWhenShown = false;
    SoundPlayer player;
};
