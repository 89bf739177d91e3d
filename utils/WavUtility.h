#pragma once
#include "utils/Files.h"
#include <span>

// Recordings as a file that any player opens: 16 bits a sample, channels interleaved.
namespace WavUtility {
std::string FromAudioClip(std::span<const float> samples, int channels, int sampleRate);

// Also writes it into that folder, under the time of now, and returns where.
Result<Path> SaveAudioClip(std::span<const float> samples, int channels, int sampleRate, const Path& folder);
}
