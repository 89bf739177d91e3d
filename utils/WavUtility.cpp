#include "utils/WavUtility.h"
#include "utils/Dates.h"
#include <cmath>
#include <fmt/chrono.h>

namespace {
void PutNumber(std::string& bytes, uint32_t value, int length) // little-endian
{
    for (int i = 0; i < length; ++i)
        bytes += char(value >> (8 * i));
}
}

std::string WavUtility::FromAudioClip(const Clip& clip)
{
    constexpr int sampleSize = 2, headerSize = 44;
    const std::vector<float> samples = clip.Samples();
    const int channels = clip.Channels(), sampleRate = clip.Rate();
    const uint32_t dataSize = samples.size() * sampleSize;

    std::string bytes = "RIFF";
    bytes.reserve(headerSize + dataSize);
    PutNumber(bytes, headerSize - 8 + dataSize, 4);
    bytes += "WAVEfmt ";
    PutNumber(bytes, 16, 4); // the length of this part
    PutNumber(bytes, 1, 2);  // plain samples
    PutNumber(bytes, channels, 2);
    PutNumber(bytes, sampleRate, 4);
    PutNumber(bytes, sampleRate * channels * sampleSize, 4);
    PutNumber(bytes, channels * sampleSize, 2);
    PutNumber(bytes, sampleSize * 8, 2);
    bytes += "data";
    PutNumber(bytes, dataSize, 4);
    for (const float sample : samples)
        PutNumber(bytes, int(std::nearbyint(sample * 32767)), sampleSize); // halves to even
    return bytes;
}

Result<Path> WavUtility::SaveAudioClip(const Clip& clip, const Path& folder)
{
    const DateTime now = UtcNow();
    const auto thousandths = std::chrono::floor<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000;
    const Path file = fmt::format("{}/{:%y%m%d-%H%M%S}-{:03}.wav", folder, CalendarOf(now), thousandths);
    if (const Result<void> written = WriteFile(file, FromAudioClip(clip)); !written)
        return written.error();
    return file;
}
