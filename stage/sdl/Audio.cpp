/*
 * Joins the mixer and the microphone's listener to SDL's audio devices. Open() starts a
 * loudspeaker whose callback runs Fill() on SDL's own thread, and Listen() a recorder whose
 * callback hands its samples to Microphone::Hear(). Both devices are kept as numbers, where 0
 * means none, and the loudspeaker must be open first: without it no microphone is listed or
 * opened.
 */
#include "stage/sdl/Audio.h"
#include "stage/Log.h"
#include "stage/Microphone.h"
#include "stage/Mixer.h"
#include <SDL.h>
#include <algorithm>
#include <atomic>
#include <dlfcn.h>

static SDL_AudioDeviceID speaker = 0, microphone = 0;

static SDL_AudioSpec Wanted(int rate, int channels, SDL_AudioCallback callback)
{
    SDL_AudioSpec spec {};
    spec.freq = rate;
    spec.format = AUDIO_F32SYS;
    spec.channels = Uint8(channels);
    spec.samples = 512;
    spec.callback = callback;
    return spec;
}

using SaysError = void(const char* file, int line, const char* function, int error, const char* text, ...);
static void SayNothing(const char*, int, const char*, int, const char*, ...) { }

// Hold() writes it and the loudspeaker's callback reads it on another thread, so it must be
// atomic.
static std::atomic<bool> isHeld = false;

static void Fill(std::span<float> both)
{
    constexpr float step = 1.f / 400; // It fades, so that nothing clicks.
    static float gain = 1;
    // Once the fade has reached 0 the mixer is no longer asked, and so its sounds stay where they
    // are.
    if (isHeld && gain <= 0) {
        std::ranges::fill(both, 0.f);
        return;
    }
    Mixer::Fill(both);
    for (size_t i = 0; i + 1 < both.size(); i += 2) {
        // One step for each pair of left and right: in a block of 512 pairs the fade is over after
        // about 400, and the rest is silent though the mixer has passed it.
        gain = std::clamp(gain + (isHeld ? -step : step), 0.f, 1.f);
        both[i] *= gain;
        both[i + 1] *= gain;
    }
}

void AudioDevice::Hold(bool held)
{
    const auto isMusic = [](const Heard& one) { return one.kind == SoundKind::Music; };
    // This is decided at the call: music that ends later changes nothing until Hold() is called
    // again. The microphone stops in either case.
    isHeld = held && std::ranges::none_of(Mixer::Playing(), isMusic);
    if (microphone)
        SDL_PauseAudioDevice(microphone, held);
}

bool AudioDevice::Open()
{
    if (speaker)
        return true;
    const SDL_AudioSpec spec = Wanted(Mixer::rate, 2, [](void*, Uint8* bytes, int length) {
        Fill({ reinterpret_cast<float*>(bytes), size_t(length) / sizeof(float) });
    });
    // Where there is no sound card, the system's library says so in eight lines of its own.
    if (void* library = dlopen("libasound.so.2", RTLD_LAZY))
        if (void* call = dlsym(library, "snd_lib_error_set_handler"))
            reinterpret_cast<int (*)(SaysError*)>(call)(SayNothing);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        speaker = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
    // A failed start leaves speaker at 0 too, so this one test covers both calls.
    if (!speaker) {
        WriteLog(LogKind::Warning, std::string("No sound: ") + SDL_GetError());
        return false;
    }
    Mixer::hasDevice = true;
    SDL_PauseAudioDevice(speaker, 0);
    return true;
}

void AudioDevice::Close()
{
    StopListening();
    if (!speaker)
        return;
    // Closing comes first, so that no callback is still filling when the mixer hears that the
    // device is gone.
    SDL_CloseAudioDevice(speaker);
    speaker = 0;
    Mixer::hasDevice = false;
}

std::vector<std::string> AudioDevice::Microphones()
{
    std::vector<std::string> names;
    if (!speaker) // A run without a window hears nothing of the room.
        return names;
    for (int i = 0; i < SDL_GetNumAudioDevices(1); ++i)
        if (const char* name = SDL_GetAudioDeviceName(i, 1))
            names.push_back(name);
    return names;
}

bool AudioDevice::Listen(std::string_view name, int rate)
{
    StopListening();
    if (!speaker)
        return false;
    const SDL_AudioSpec spec = Wanted(rate, 1, [](void*, Uint8* bytes, int length) {
        Microphone::Hear(reinterpret_cast<const float*>(bytes), int(size_t(length) / sizeof(float)));
    });
    // Without a name SDL gets a null and takes its default recorder.
    microphone = SDL_OpenAudioDevice(name.empty() ? nullptr : std::string(name).c_str(), 1, &spec, nullptr, 0);
    if (microphone)
        SDL_PauseAudioDevice(microphone, 0);
    return microphone != 0;
}

void AudioDevice::StopListening()
{
    if (microphone)
        SDL_CloseAudioDevice(microphone);
    microphone = 0;
}
