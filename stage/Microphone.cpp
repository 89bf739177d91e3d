#include "stage/Microphone.h"
#include "stage/PerRun.h"
#include "stage/sdl/Audio.h"
#include <algorithm>
#include <mutex>

namespace {
struct MicrophoneState {
    std::vector<float> samples;
    size_t next = 0;
    int rate = 16000;
    bool isRecording = false;

    Clip fed;
    double fedAt = 0, unheard = 0; // seconds of the fed clip; samples that time has not reached
};
}
static PerRun<MicrophoneState> microphone;
static std::mutex mutex;
static constexpr std::string_view fedName = "Script";

std::vector<std::string> Microphone::Devices()
{
    return microphone->fed ? std::vector { std::string(fedName) } : AudioDevice::Microphones();
}

bool Microphone::Start(std::string_view device, int seconds, int rate)
{
    Stop();
    const std::lock_guard lock(mutex);
    microphone->samples.assign(size_t(seconds) * size_t(rate), 0);
    microphone->next = 0;
    microphone->rate = rate;
    microphone->fedAt = microphone->unheard = 0;
    microphone->isRecording = microphone->fed ? device == fedName : AudioDevice::Listen(device, rate);
    return microphone->isRecording;
}

void Microphone::Stop()
{
    if (!microphone->fed)
        AudioDevice::StopListening();
    const std::lock_guard lock(mutex);
    microphone->isRecording = false;
}

bool Microphone::IsRecording() { return microphone->isRecording; }

Clip Microphone::Recording()
{
    const std::lock_guard lock(mutex);
    return Clip::Of("Recording", microphone->samples, 1, microphone->rate);
}

void Microphone::Feed(Clip clip) { microphone->fed = std::move(clip); }

void Microphone::Hear(const float* samples, int count)
{
    const std::lock_guard lock(mutex);
    if (!microphone->isRecording)
        return;
    for (int i = 0; i < count; ++i) {
        microphone->samples[microphone->next] = samples[i];
        microphone->next = (microphone->next + 1) % microphone->samples.size();
    }
}

void Microphone::Pass(double seconds)
{
    if (!microphone->isRecording || !microphone->fed)
        return;
    const Clip& fed = microphone->fed;
    microphone->unheard += seconds * microphone->rate;
    std::vector<float> heard(size_t(microphone->unheard + 1e-3));
    microphone->unheard -= double(heard.size());
    const double step = double(fed.Rate()) / microphone->rate;
    const int64_t first = int64_t(microphone->fedAt);
    ClipReader reader(fed);
    const float* samples = reader.Read(first, int(step * double(heard.size())) + 3, false);
    for (float& sample : heard) {
        const double at = microphone->fedAt - double(first);
        const float t = float(at - std::floor(at));
        const float* here = samples + int64_t(at) * fed.Channels();
        sample = here[0] + (here[fed.Channels()] - here[0]) * t;
        microphone->fedAt += step;
    }
    Hear(heard.data(), int(heard.size()));
}
