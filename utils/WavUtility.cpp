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

std::string WavUtility::FromAudioClip(std::span<const float> samples, int channels, int sampleRate)
{
    constexpr int sampleSize = 2, headerSize = 44;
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
    for (const float sample : samples) {
        const float scaled = std::nearbyint(sample * 32767); // halves to even
        if (!(scaled >= -32768 && scaled <= 32767))
            throw std::out_of_range("a sample is louder than a file can hold");
        PutNumber(bytes, int(scaled), sampleSize);
    }
    return bytes;
}

Result<Path> WavUtility::SaveAudioClip(std::span<const float> samples, int channels, int sampleRate, const Path& folder)
{
    const DateTime now = UtcNow();
    const auto thousandths = std::chrono::floor<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000;
    const Path file = fmt::format("{}/{:%y%m%d-%H%M%S}-{:03}.wav", folder, CalendarOf(now), thousandths);
    if (const Result<void> written = WriteFile(file, FromAudioClip(samples, channels, sampleRate)); !written)
        return written.error();
    return file;
}
