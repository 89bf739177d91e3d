#include "utils/WavUtility.h"
#include "stage/Log.h"
#include "stage/Script.h"
#include "utils/Dates.h"
#include "utils/Folders.h"
#include <cmath>
#include <filesystem>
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
    const Path place = std::filesystem::path(Folders::Data()) / folder;
    const Path file = fmt::format("{}/{:%y%m%d-%H%M%S}-{:03}.wav", place, CalendarOf(now), thousandths);
    if (const Result<void> written = WriteFile(file, FromAudioClip(clip)); !written)
        return written.error();
    return file;
}

std::string WavUtility::FormatCode(int code)
{
    constexpr std::pair<int, std::string_view> known[] = { { 1, "PCM" }, { 2, "ADPCM" }, { 3, "IEEE" }, { 7, "μ-law" },
        { 65534, "WaveFormatExtensable" } };
    for (const auto& [number, name] : known)
        if (number == code)
            return std::string(name);
    WriteLog(LogKind::Warning, fmt::format("Unknown wav code format:{}", code));
    return {};
}

int WavUtility::BytesPerSample(int bits) { return bits / 8; }

int WavUtility::BlockSize(int bits)
{
    if (bits != 8 && bits != 16 && bits != 32)
        throw std::invalid_argument(fmt::format("{} bit depth is not supported.", bits));
    return bits / 8;
}

int WavUtility::BitDepth(const Clip& clip)
{
    const double seconds = double(clip.Length()) / clip.Rate();
    return uint16_t(clip.Length() * clip.Channels() * seconds / clip.Rate());
}

CALLS(WavUtility::SaveAudioClip, WavUtility::FormatCode, WavUtility::BytesPerSample, WavUtility::BlockSize,
    WavUtility::BitDepth)
