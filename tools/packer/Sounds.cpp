#include "tools/packer/Sounds.h"
#include "stage/Clip.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <fmt/format.h>
#include <numbers>
#include <sndfile.h>

namespace packer {
// ---- Filters, after Robert Bristow-Johnson's cookbook ----

struct Turn {
    double cosine, sine;
    explicit Turn(double part)
        : cosine(std::cos(2 * std::numbers::pi * part))
        , sine(std::sin(2 * std::numbers::pi * part))
    {
    }
};

Filter Shelf(double rate, double hertz, double decibels)
{
    const Turn w(hertz / rate);
    const double a = std::pow(10, decibels / 40), slope = std::sqrt(a) * w.sine * std::numbers::sqrt2;
    const double a0 = (a + 1) - (a - 1) * w.cosine + slope;
    return { a * ((a + 1) + (a - 1) * w.cosine + slope) / a0, -2 * a * ((a - 1) + (a + 1) * w.cosine) / a0,
        a * ((a + 1) + (a - 1) * w.cosine - slope) / a0, 2 * ((a - 1) - (a + 1) * w.cosine) / a0,
        ((a + 1) - (a - 1) * w.cosine - slope) / a0 };
}

Filter Bell(double rate, double hertz, double width, double decibels)
{
    const Turn w(hertz / rate);
    const double a = std::pow(10, decibels / 40), alpha = w.sine / (2 * width), a0 = 1 + alpha / a;
    return { (1 + alpha * a) / a0, -2 * w.cosine / a0, (1 - alpha * a) / a0, -2 * w.cosine / a0, (1 - alpha / a) / a0 };
}

Filter HighPass(double rate, double hertz, double width)
{
    const Turn w(hertz / rate);
    const double alpha = w.sine / (2 * width), a0 = 1 + alpha, b = (1 + w.cosine) / 2 / a0;
    return { b, -2 * b, b, -2 * w.cosine / a0, (1 - alpha) / a0 };
}

Filter BandPass(double rate, double hertz, double width)
{
    const Turn w(hertz / rate);
    const double alpha = w.sine / (2 * width), a0 = 1 + alpha;
    return { alpha / a0, 0, -alpha / a0, -2 * w.cosine / a0, (1 - alpha) / a0 };
}

// ---- Files ----

Result<Waves> ReadWaves(const Path& file)
{
    const Clip clip = Clip::Open(file);
    if (!clip)
        return Error { "this sound cannot be read" };
    return Waves { clip.Rate(), clip.Channels(), clip.Samples() };
}

std::string TitleOf(const Path& file)
{
    SF_INFO info {};
    SNDFILE* opened = sf_open(file.c_str(), SFM_READ, &info);
    const char* title = opened ? sf_get_string(opened, SF_STR_TITLE) : nullptr;
    const std::string text = title ? title : "";
    sf_close(opened);
    return text;
}

static float Decibels(double energy) { return energy > 1e-10 ? float(10 * std::log10(energy)) : -100; }

struct Memory {
    std::string bytes;
    sf_count_t at = 0;
};

static SF_VIRTUAL_IO InMemory()
{
    return { [](void* user) { return sf_count_t(static_cast<Memory*>(user)->bytes.size()); },
        [](sf_count_t offset, int whence, void* user) {
            Memory& memory = *static_cast<Memory*>(user);
            return memory.at = offset
                + (whence == SEEK_SET        ? 0
                        : whence == SEEK_CUR ? memory.at
                                             : sf_count_t(memory.bytes.size()));
        },
        [](void* to, sf_count_t count, void* user) {
            Memory& memory = *static_cast<Memory*>(user);
            count = std::min(count, sf_count_t(memory.bytes.size()) - memory.at);
            std::memcpy(to, memory.bytes.data() + memory.at, size_t(count));
            memory.at += count;
            return count;
        },
        [](const void* from, sf_count_t count, void* user) {
            Memory& memory = *static_cast<Memory*>(user);
            memory.bytes.resize(std::max(memory.bytes.size(), size_t(memory.at + count)));
            std::memcpy(memory.bytes.data() + memory.at, from, size_t(count));
            memory.at += count;
            return count;
        },
        [](void* user) { return static_cast<Memory*>(user)->at; } };
}

// An Ogg stream carries a number drawn by chance in each page, covered by the page's checksum.
static void SetStreamNumber(std::string& ogg, uint32_t number)
{
    for (size_t page = 0; page + 27 <= ogg.size();) {
        const auto byte = [&](size_t at) { return uint8_t(ogg[page + at]); };
        size_t length = 27 + byte(26);
        for (size_t i = 0; i < byte(26); ++i)
            length += byte(27 + i);
        std::memcpy(&ogg[page + 14], &number, 4);
        std::memset(&ogg[page + 22], 0, 4);
        uint32_t sum = 0;
        for (size_t i = 0; i < length; ++i) {
            sum ^= uint32_t(byte(i)) << 24;
            for (int bit = 0; bit < 8; ++bit)
                sum = sum << 1 ^ (sum >> 31 ? 0x04C11DB7u : 0u);
        }
        std::memcpy(&ogg[page + 22], &sum, 4);
        page += length;
    }
}

static std::string Write(const Waves& waves, int coding, double quality, const char* genre)
{
    Memory memory;
    SF_VIRTUAL_IO io = InMemory();
    SF_INFO info {};
    info.samplerate = waves.rate;
    info.channels = waves.channels;
    info.format = SF_FORMAT_OGG | coding;
    SNDFILE* opened = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
    if (!opened)
        return {};
    sf_command(opened, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    if (genre)
        sf_set_string(opened, SF_STR_GENRE, genre);
    for (size_t at = 0; at < waves.Length(); at += 4096) // The encoder's stack is small.
        sf_writef_float(
            opened, &waves.samples[at * waves.channels], sf_count_t(std::min<size_t>(4096, waves.Length() - at)));
    sf_close(opened);
    SetStreamNumber(memory.bytes, 1);
    return memory.bytes;
}

std::string WriteOgg(const Waves& waves) { return Write(waves, SF_FORMAT_VORBIS, 0.3, nullptr); }

// How strong s, sh and the like are: 4 to 8 kHz
static float Hissing(const std::vector<float>& samples)
{
    const Filter pass = BandPass(speechRate, 5800, 2);
    Filter filters[] = { pass, pass, pass };
    double energy = 0;
    for (float sample : samples) {
        for (Filter& filter : filters)
            sample = filter(sample);
        energy += double(sample) * sample;
    }
    return Decibels(energy);
}

// The coder takes half of the strength of what hisses, and nothing where it believes that it hears music. So each line
// is listened to, and gets beforehand what it would lose.
std::string WriteSpeech(const Waves& waves)
{
    constexpr double bits = 32000; // a second; the library counts from 6,000 to 256,000
    const auto write = [](const Waves& line) { return Write(line, SF_FORMAT_OPUS, (bits - 6000) / 250000, "Speech"); };
    const std::string dull = write(waves);
    const float lost = Hissing(waves.samples) - Hissing(Clip::Read("speech", dull).Samples()), most = 4;
    Waves bright = waves;
    Filter bell = Bell(speechRate, 5400, 0.8, std::clamp(lost, 0.f, most));
    for (float& sample : bright.samples)
        sample = bell(sample);
    return write(bright);
}

// ---- Listening ----

// Energy of each tenth of a second as the ear weighs it (ITU-R BS.1770).
static std::vector<double> Energies(const Waves& waves)
{
    const size_t step = waves.rate / 10;
    std::vector<double> energies(waves.Length() / step + 1);
    for (int channel = 0; channel < waves.channels; ++channel) {
        Filter head = Shelf(waves.rate, 1500, 4), low = HighPass(waves.rate, 38, 0.5);
        for (size_t i = 0; i < waves.Length(); ++i) {
            const double heard = low(head(waves.samples[i * waves.channels + channel]));
            energies[i / step] += heard * heard / double(step);
        }
    }
    return energies;
}

static double MeanOf(const std::vector<double>& blocks, double above)
{
    double sum = 0;
    int count = 0;
    for (const double block : blocks)
        if (block > above)
            sum += block, ++count;
    return count ? sum / count : 0;
}

Heard Measure(const Waves& waves, Listen as)
{
    Heard heard { waves.Seconds() };
    if (waves.samples.empty())
        return heard;
    double peak = 0;
    for (const float sample : waves.samples)
        peak = std::max(peak, double(std::abs(sample)));
    heard.peak = Decibels(peak * peak);

    const std::vector<double> tenths = Energies(waves);
    std::vector<double> blocks; // of 0.4 s
    for (size_t i = 0; i < tenths.size(); ++i) {
        double sum = 0;
        for (size_t k = i; k < std::min(i + 4, tenths.size()); ++k)
            sum += tenths[k];
        blocks.push_back(sum / std::min(4.0, std::max(0.5, heard.seconds * 10.0)));
    }
    if (as == Listen::Sound) {
        heard.loudness = Decibels(*std::ranges::max_element(blocks)) - 0.691f;
        return heard;
    }
    const double silence = std::pow(10, (-70 + 0.691) / 10);
    heard.loudness = Decibels(MeanOf(blocks, MeanOf(blocks, silence) / 10)) - 0.691f;

    // The step from the last sample to the first, beside the steps just before and after.
    const int channels = waves.channels;
    const size_t near = std::min<size_t>(waves.Length() / 2, waves.rate / 50), last = waves.Length() - 1;
    const auto step = [&](size_t from, size_t to) {
        return std::abs(waves.samples[to * channels] - waves.samples[from * channels]);
    };
    float usual = 1e-3f;
    for (size_t i = 0; i + 1 < near; ++i)
        usual = std::max({ usual, step(i, i + 1), step(last - i - 1, last - i) });
    heard.seam = step(last, 0) / usual;
    return heard;
}

std::string Complaint(const Heard& heard, Listen as)
{
    const float wanted = as == Listen::Music ? musicLoudness : soundLoudness;
    if (heard.loudness < -50)
        return "is silent";
    if (heard.peak > -0.3f)
        return fmt::format("is clipped: its peak is {:.1f} dB, and -1 is the most", heard.peak);
    if (heard.loudness > wanted + 3)
        return fmt::format(
            "is much louder than the others: {:.1f} LUFS, and about {:.0f} is wanted", heard.loudness, wanted);
    if (as == Listen::Music && heard.seam > 2)
        return fmt::format("clicks where it begins again: its end and its start are {:.1f} steps apart", heard.seam);
    return {};
}

std::string PackSound(const Path& project, const Bundle& bundle, Mistakes& mistakes)
{
    const Path& file = bundle.sources.front();
    for (size_t i = 1; i < bundle.sources.size(); ++i)
        mistakes.push_back({ bundle.sources[i], 0, "a second sound of this name; the first is " + file });
    const Result<Waves> waves = ReadWaves(project + "/" + file);
    if (!waves) {
        mistakes.push_back({ file, 0, waves.error().text });
        return {};
    }
    const Listen as = bundle.kind == Kind::Music ? Listen::Music : Listen::Sound;
    if (const std::string complaint = Complaint(Measure(*waves, as), as); !complaint.empty())
        mistakes.push_back({ file, 0, "this sound " + complaint });
    return file.ends_with(".ogg") ? *ReadFile(project + "/" + file) : WriteOgg(*waves);
}
}
