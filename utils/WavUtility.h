#pragma once
#include "stage/Clip.h"
#include "utils/Files.h"

// Recordings as a file that any player opens: 16 bits a sample, channels interleaved. Louder than a file can hold
// throws.
namespace WavUtility {
std::string FromAudioClip(const Clip& clip);
// Also writes it into that folder, or one of that name in the app's data, under the time of now, and returns where.
Result<Path> SaveAudioClip(const Clip& clip, const Path& folder);

// What the numbers in such a file's head say
std::string FormatCode(int code); // 1: "PCM"; empty, and logged, when nobody knows it
int BytesPerSample(int bits);
int BlockSize(int bits); // throws for others than 8, 16 and 32
int BitDepth(const Clip& clip);
}
