#pragma once
#include "tools/packer/Content.h"

namespace packer {
struct Waves {
    int rate = 44100, channels = 1;
    std::vector<float> samples; // those of all channels side by side

    size_t Length() const { return samples.size() / channels; }
    float Seconds() const { return float(Length()) / rate; }
};

Result<Waves> ReadWaves(const Path& file); // Ogg, WAV or FLAC
std::string TitleOf(const Path& file);     // as it is written in the file; empty without one
// The same waves always give the same bytes.
std::string WriteOgg(const Waves& waves);
std::string WriteSpeech(const Waves& waves); // of speechRate; half as large. The app turns its music down under it.
constexpr int speechRate = 48000;

// What an ear would say. Loudness in LUFS: of a sound its loudest 0.4 s, of music the whole; peak in dB, 0 is the most.
struct Heard {
    float seconds = 0, loudness = -100, peak = -100;
    float seam = 0; // How far the waves jump where music begins again, next to the largest step around it: 1 is smooth.
};
enum class Listen { Sound, Music };
Heard Measure(const Waves& waves, Listen as);

// The loudness that all of a kind share, and what is said of a sound that leaves it; nothing when it is fine.
constexpr float soundLoudness = -18, musicLoudness = -12; // Music is turned down by who plays it, to about -26.
std::string Complaint(const Heard& heard, Listen as);

std::string PackSound(const Path& project, const Bundle& bundle, Mistakes& mistakes);

// A filter of second order. Each gives the next sample.
struct Filter {
    double b0, b1, b2, a1, a2, z1 = 0, z2 = 0;

    float operator()(float in)
    {
        const double out = b0 * in + z1;
        z1 = b1 * in - a1 * out + z2;
        z2 = b2 * in - a2 * out;
        return float(out);
    }
};
Filter Shelf(double rate, double hertz, double decibels);              // lifts or lowers all above
Filter Bell(double rate, double hertz, double width, double decibels); // lifts or lowers around a tone
Filter HighPass(double rate, double hertz, double width);
Filter BandPass(double rate, double hertz, double width);
}
