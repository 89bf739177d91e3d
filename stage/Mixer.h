#pragma once
#include "stage/Clip.h"
#include <span>

// Each kind has a volume of its own; music steps back while someone speaks.
enum class SoundKind { Effect, Voice, Music };
CHOICES(SoundKind, Effect, Voice, Music)

// How a clip is to be heard
struct Playback {
    SoundKind kind = SoundKind::Effect;
    float volume = 1, pitch = 1; // pitch 2: an octave up and twice as fast
    bool isMuted = false, loops = false;
    float fade = 0; // It comes and goes within so many seconds; 0: at once, as far as nothing clicks.
};

// What is being heard, for scripts
struct Heard {
    FIELDS(clip, kind, position, length, volume, loops)
    std::string clip;
    SoundKind kind;
    float position, length; // seconds in the clip
    float volume;           // with that of its kind; 0 when muted
    bool loops;
};

// Plays all sounds of the app together. Without an audio device time passes for them all the same, as the scene's clock
// tells it. Any thread may call it.
struct Mixer {
    static constexpr int rate = 44100;

    // Begins at this second of the clip and gives a number, by which the sound is known until it has ended.
    static uint32_t Start(const Clip& clip, const Playback& how, float position = 0);
    static void Change(uint32_t sound, const Playback& how);
    static void Stop(uint32_t sound);                     // fades away within a hundredth of a second
    static void StopAfter(uint32_t sound, float seconds); // also while no frame is drawn; ever softer at the end
    static std::optional<float> Position(uint32_t sound); // none: it has ended

    static void SetVolume(SoundKind kind, float volume);
    static float Volume(SoundKind kind);
    static std::vector<Heard> Playing();

    static void Pass(double seconds);        // without a device; called by the scene's frame
    static void Fill(std::span<float> both); // for a device: left, right, left, …
    static inline bool hasDevice = false;

    // What is heard from now on, as long as there is no device; Recorded() ends it.
    static void Record();
    static Clip Recorded();
};
