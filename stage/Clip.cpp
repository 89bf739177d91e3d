/*
 * Holds sounds in one of three forms and hands out their samples as floats from any place. Read()
 * decodes short sounds at once and keeps long ones as bytes, which each ClipReader decodes through
 * a stream of its own; a SampleSource is asked for its samples instead. ClipReader::Read() deals
 * with overlap, silence and circles, and leaves to Copy() just the parts that lie inside the clip.
 * Clips share a recording that is not changed once it is made, while a reader has a place and
 * buffers of its own.
 */
#include "stage/Clip.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include <cstring>
#include <fstream>
#include <map>
#include <sndfile.h>

// Longer ones are decoded while they are heard: 2 s take about 3 ms.
static constexpr float longestWhole = 2;

// Copy() tells the forms apart by what is filled: `source` first, then `bytes` for a stream, else
// `samples`. `length` counts samples of each channel, so `samples` holds length * channels.
struct Clip::Recording {
    std::string name, bytes; // bytes: of long ones only
    int channels = 1, rate = 44100;
    int64_t length = 0;
    bool isSpoken = false;
    std::vector<int16_t> samples;
    std::shared_ptr<SampleSource> source; // shared with whoever fills it
};

// ---- Bytes as a file ----

struct ClipReader::Stream {
    // Lets libsndfile read from memory. It refers to the bytes without copying them, so they must
    // outlive it; in a ClipReader the clip, declared before the stream, sees to that.
    explicit Stream(const std::string& bytes)
        : bytes(bytes)
    {
        static SF_VIRTUAL_IO io { [](void* user) { return sf_count_t(static_cast<Stream*>(user)->bytes.size()); },
            [](sf_count_t offset, int from, void* user) {
                Stream& stream = *static_cast<Stream*>(user);
                const sf_count_t end = sf_count_t(stream.bytes.size());
                // The place stays between 0 and the end, so the read below never gets a negative
                // count; at the end it returns 0.
                return stream.at = std::clamp(offset
                               + (from == SEEK_SET        ? 0
                                       : from == SEEK_CUR ? stream.at
                                                          : end),
                           sf_count_t(0), end);
            },
            [](void* to, sf_count_t count, void* user) {
                Stream& stream = *static_cast<Stream*>(user);
                count = std::min(count, sf_count_t(stream.bytes.size()) - stream.at);
                std::memcpy(to, stream.bytes.data() + stream.at, size_t(count));
                stream.at += count;
                return count;
            },
            nullptr, [](void* user) { return static_cast<Stream*>(user)->at; } };
        file = sf_open_virtual(&io, SFM_READ, &info, this);
    }
    ~Stream()
    {
        if (file)
            sf_close(file);
    }
    Stream(const Stream&) = delete;

    const std::string& bytes;
    sf_count_t at = 0;
    SF_INFO info {};
    SNDFILE* file = nullptr;
    int64_t next = 0; // the sample that would be read without seeking
};

// ---- Clips ----

static int16_t ToShort(float sample) { return int16_t(std::lrint(std::clamp(sample, -1.f, 1.f) * 32767)); }

Clip Clip::Read(std::string name, std::string bytes)
{
    const auto recording = std::make_shared<Recording>();
    recording->name = std::move(name);
    recording->bytes = std::move(bytes);
    {
        // The stream refers to recording->bytes, so it is closed with this block, before the bytes
        // are emptied below.
        ClipReader::Stream stream(recording->bytes);
        if (!stream.file || stream.info.frames <= 0 || stream.info.frames == SF_COUNT_MAX)
            return {}; // A damaged one has no end that anybody could wait for.
        recording->channels = stream.info.channels;
        recording->rate = stream.info.samplerate;
        recording->length = stream.info.frames;
        const char* genre = sf_get_string(stream.file, SF_STR_GENRE);
        recording->isSpoken = genre && std::string_view(genre) == "Speech";
        // At 44100 a second up to 88200 samples of each channel count as short, whatever the
        // number of channels.
        if (float(recording->length) <= longestWhole * float(recording->rate)) {
            std::vector<float> samples(size_t(recording->length) * size_t(recording->channels));
            sf_readf_float(stream.file, samples.data(), recording->length);
            recording->samples.resize(samples.size());
            std::ranges::transform(samples, recording->samples.begin(), ToShort);
        }
    }
    if (!recording->samples.empty())
        recording->bytes = {};
    Clip clip;
    clip.recording = recording;
    return clip;
}

Clip Clip::Open(const std::string& file)
{
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        return {};
    return Read(file, { std::istreambuf_iterator<char>(stream), {} });
}

Clip Clip::Of(std::string name, std::vector<float> samples, int channels, int rate)
{
    const auto recording = std::make_shared<Recording>();
    recording->name = std::move(name);
    recording->channels = channels;
    recording->rate = rate;
    // 8 samples in 2 channels make a length of 4. These stay in memory whole, even when they last
    // longer than longestWhole.
    recording->length = int64_t(samples.size()) / channels;
    recording->samples.resize(samples.size());
    std::ranges::transform(samples, recording->samples.begin(), ToShort);
    Clip clip;
    clip.recording = recording;
    return clip;
}

Clip Clip::Of(std::string name, std::shared_ptr<SampleSource> source, int channels, int rate, int64_t length)
{
    const auto recording = std::make_shared<Recording>();
    recording->name = std::move(name);
    recording->channels = channels;
    recording->rate = rate;
    recording->length = length;
    // Neither bytes nor samples are filled: each Copy() goes to the source, which is asked for
    // nothing outside 0 to `length`.
    recording->source = std::move(source);
    Clip clip;
    clip.recording = recording;
    return clip;
}

static PerRun<std::map<std::string, Clip, std::less<>>> found; // Absent ones are remembered too.

Clip Clip::Find(std::string_view name)
{
    if (const auto known = found->find(name); known != found->end())
        return known->second;
    const std::optional<std::string> bytes = find(name);
    Clip clip = bytes ? Read(std::string(name), *bytes) : Clip();
    if (!clip)
        WriteLog(LogKind::Warning, (bytes ? "Not a sound: " : "No such sound: ") + std::string(name));
    // An empty clip is stored as well, so a missing sound is looked up and logged once, until
    // Refresh() clears the map.
    return found->emplace(name, clip).first->second;
}

void Clip::Refresh() { found->clear(); }

const std::string& Clip::Name() const
{
    static const std::string none;
    return recording ? recording->name : none;
}
float Clip::Seconds() const { return recording ? float(recording->length) / float(recording->rate) : 0; }
int Clip::Channels() const { return recording ? recording->channels : 1; }
int Clip::Rate() const { return recording ? recording->rate : 44100; }
bool Clip::IsSpoken() const { return recording && recording->isSpoken; }
int64_t Clip::Length() const { return recording ? recording->length : 0; }

std::vector<float> Clip::Samples() const
{
    // The samples lie in the reader's window and go with it, so they are copied out before it
    // ends.
    ClipReader reader(*this);
    const float* samples = reader.Read(0, int(Length()), false);
    return { samples, samples + Length() * Channels() };
}

bool Value<Clip>::Parse(void* to, std::string_view text)
{
    *static_cast<Clip*>(to) = text.empty() ? Clip() : Clip::Find(text);
    return true; // A missing sound is told in the log, and the app goes on.
}
std::string Value<Clip>::Print(const void* from) { return static_cast<const Clip*>(from)->Name(); }

// ---- Reading ----

ClipReader::ClipReader(Clip clip)
    : clip(std::move(clip))
{
}
ClipReader::ClipReader(ClipReader&&) noexcept = default;
ClipReader& ClipReader::operator=(ClipReader&&) noexcept = default;
ClipReader::~ClipReader() = default;

void ClipReader::Open()
{
    if (!stream && clip && !clip.recording->bytes.empty())
        stream = std::make_unique<Stream>(clip.recording->bytes);
}

// Fills `to` with samples that must lie wholly inside the clip; Read() cuts its parts to fit.
// Without a stream the clip is a short one, decoded already.
void ClipReader::Copy(int64_t first, int count, float* to)
{
    Open();
    const int channels = clip.Channels();
    if (clip.recording->source) {
        clip.recording->source->Read(first, count, to);
        return;
    }
    if (!stream) {
        const int16_t* from = clip.recording->samples.data() + first * channels;
        std::transform(from, from + int64_t(count) * channels, to, [](int16_t s) { return float(s) / 32767; });
        return;
    }
    // `to` stays as Read() prepared it, which is silence.
    if (!stream->file)
        return;
    if (stream->next != first) {
        // In the last page of an Ogg stream the library misses the place: come from before it.
        stream->next = std::clamp(clip.Length() - 2 * clip.Rate(), int64_t(0), first);
        // With 441000 samples at 44100 a second, a read from 430000 seeks to 352800 and decodes
        // the 77200 between; one from 100000 seeks there directly. What is skipped goes into `to`,
        // at most `count` at a time, and is written over afterwards. Counting at least 1 ends the
        // loop even if nothing more can be decoded.
        sf_seek(stream->file, stream->next, SEEK_SET);
        while (stream->next < first)
            stream->next += std::max<sf_count_t>(
                1, sf_readf_float(stream->file, to, std::min<int64_t>(count, first - stream->next)));
    }
    // Counts what was really decoded, so after a short read the next call seeks afresh.
    stream->next = first + sf_readf_float(stream->file, to, count);
}

// Builds the new window in `spare` and swaps, because the old window is still needed for the
// overlap. The result points into the reader's own buffer, which later calls fill again.
const float* ClipReader::Read(int64_t first, int count, bool inCircles)
{
    const int channels = clip.Channels();
    const int64_t length = clip.Length();
    spare.assign(size_t(count) * size_t(channels), 0);
    // What the last call has read already: neighbouring calls overlap, and a stream should not go back for it.
    const int64_t known = windowAt + int64_t(window.size()) / channels;
    int done = 0;
    // With a window of 512 samples from 1000, a read of 512 from 1256 copies 256 and decodes just
    // those from 1512 on, where the stream already stands.
    if (first >= windowAt && first < known) {
        done = int(std::min<int64_t>(known - first, count));
        std::copy_n(window.begin() + (first - windowAt) * channels, done * channels, spare.begin());
    }
    // A length of 0 must not get in: the % below would divide by it, and an empty clip has no
    // recording for Copy().
    while (done < count && length > 0) {
        int64_t at = first + done;
        // With a length of 100, -1 becomes 99 and 250 becomes 50. A part ends at the clip's end,
        // and the next goes on at 0.
        if (inCircles)
            at = (at % length + length) % length;
        int part = count - done;
        // Before the beginning just the place moves on, since `spare` is zeroed: from -10, a read
        // of 30 leaves 10 silent and copies 20. Past the end all that is left stays silent.
        if (at < 0) {
            part = int(std::min<int64_t>(part, -at));
        } else if (at < length) {
            part = int(std::min<int64_t>(part, length - at));
            Copy(at, part, &spare[size_t(done) * size_t(channels)]);
        }
        done += part;
    }
    window.swap(spare);
    windowAt = first;
    return window.data();
}
