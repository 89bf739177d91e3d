#include "stage/FilmReel.h"
#include <cmath>
#include <cstring>
#include <fstream>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

static constexpr size_t framesAhead = 6;
static constexpr double soundAhead = 0.5; // seconds

// ---- Its sound, as it is decoded ----

class FilmReel::Track final : public SampleSource {
public:
    void Add(int64_t at, std::span<const float> both)
    {
        const std::lock_guard lock(mutex);
        if (samples.empty())
            first = at;
        samples.insert(samples.end(), both.begin(), both.end());
    }
    void Forget(int64_t before)
    {
        const std::lock_guard lock(mutex);
        const int64_t gone = std::clamp(before - first, int64_t(0), int64_t(samples.size() / 2));
        samples.erase(samples.begin(), samples.begin() + gone * 2);
        first += gone;
    }
    void Clear()
    {
        const std::lock_guard lock(mutex);
        samples.clear();
    }
    int64_t End() const
    {
        const std::lock_guard lock(mutex);
        return samples.empty() ? 0 : first + int64_t(samples.size() / 2);
    }
    void Read(int64_t from, int count, float* to) override
    {
        const std::lock_guard lock(mutex);
        for (int i = 0; i < count; ++i)
            for (int side = 0; side < 2; ++side) {
                const int64_t at = (from + i - first) * 2 + side;
                *to++ = at >= 0 && at < int64_t(samples.size()) ? samples[size_t(at)] : 0;
            }
    }

private:
    mutable std::mutex mutex;
    std::deque<float> samples; // left, right, left, …
    int64_t first = 0;
};

// ---- The file ----

template <auto free> struct Freed {
    template <class T> void operator()(T* thing) const { free(&thing); }
};
template <class T, auto free> using Held = std::unique_ptr<T, Freed<free>>;
using Packet = Held<AVPacket, av_packet_free>;

// Bytes in, pictures and sound out. It knows no clock.
class FilmReel::Reader {
public:
    Reader(FilmSource& source, const std::atomic<bool>& isOver)
        : source(source)
        , isOver(isOver)
    {
        av_log_set_level(AV_LOG_QUIET); // What matters is told by Film.
        constexpr int size = 1 << 16;
        io.reset(avio_alloc_context(static_cast<uint8_t*>(av_malloc(size)), size, 0, this, Read, nullptr, Seek));
        AVFormatContext* raw = avformat_alloc_context();
        raw->pb = io.get();
        if (avformat_open_input(&raw, nullptr, nullptr, nullptr) < 0)
            throw std::runtime_error("not a film");
        format.reset(raw);
        if (avformat_find_stream_info(raw, nullptr) < 0)
            throw std::runtime_error("a film without an index");
        video.Open(*raw, AVMEDIA_TYPE_VIDEO);
        audio.Open(*raw, AVMEDIA_TYPE_AUDIO);
        if (!video.codec)
            throw std::runtime_error("a film without pictures that can be read");
        if (audio.codec) {
            AVChannelLayout both = AV_CHANNEL_LAYOUT_STEREO;
            SwrContext* swr = nullptr;
            swr_alloc_set_opts2(&swr, &both, AV_SAMPLE_FMT_FLT, Mixer::rate, &audio.codec->ch_layout,
                audio.codec->sample_fmt, audio.codec->sample_rate, 0, nullptr);
            resampler.reset(swr);
            if (swr_init(swr) < 0)
                audio.codec.reset();
        }
    }

    Facts Tell() const
    {
        const AVStream& stream = *format->streams[video.index];
        Facts facts { .width = video.codec->width, .height = video.codec->height };
        if (const double rate = av_q2d(stream.avg_frame_rate); rate > 0)
            facts.rate = rate;
        facts.seconds = stream.duration > 0 ? double(stream.duration) * av_q2d(stream.time_base)
                                            : double(format->duration) / AV_TIME_BASE;
        facts.pictures = stream.nb_frames > 0 ? int(stream.nb_frames) : int(std::lround(facts.seconds * facts.rate));
        return facts;
    }
    bool HasSound() const { return audio.codec != nullptr; }

    std::optional<Frame> NextFrame(double rate, int from)
    {
        while (Decode(video)) {
            const int number = int(std::lround(TimeOf(video) * rate));
            if (number >= from) // After a jump the decoder begins at a picture that is whole, and that lies before.
                return Frame { number, Pixels() };
        }
        return std::nullopt;
    }

    // False when there is no more.
    bool NextSound(Track& track)
    {
        if (!Decode(audio))
            return false;
        std::vector<float> both(size_t(swr_get_out_samples(resampler.get(), audio.frame->nb_samples)) * 2);
        auto* to = reinterpret_cast<uint8_t*>(both.data());
        const int count = swr_convert(resampler.get(), &to, int(both.size() / 2),
            const_cast<const uint8_t**>(audio.frame->extended_data), audio.frame->nb_samples);
        both.resize(size_t(std::max(count, 0)) * 2);
        track.Add(std::llround(TimeOf(audio) * Mixer::rate), both);
        return true;
    }

    void GoTo(double seconds)
    {
        const AVStream& stream = *format->streams[video.index];
        av_seek_frame(format.get(), video.index, int64_t((seconds + 0.001) / av_q2d(stream.time_base)) + video.start,
            AVSEEK_FLAG_BACKWARD);
        for (Lane* lane : { &video, &audio }) {
            lane->waiting.clear();
            lane->isDrained = false;
            if (lane->codec)
                avcodec_flush_buffers(lane->codec.get());
        }
        isRead = false;
    }

private:
    struct Lane {
        void Open(AVFormatContext& format, AVMediaType type)
        {
            const AVCodec* decoder = nullptr;
            index = av_find_best_stream(&format, type, -1, -1, &decoder, 0);
            if (index < 0 || !decoder)
                return;
            codec.reset(avcodec_alloc_context3(decoder));
            avcodec_parameters_to_context(codec.get(), format.streams[index]->codecpar);
            codec->thread_count = 2;
            if (avcodec_open2(codec.get(), decoder, nullptr) < 0)
                codec.reset();
            frame.reset(av_frame_alloc());
            tick = av_q2d(format.streams[index]->time_base);
            start = std::max<int64_t>(format.streams[index]->start_time, 0); // Unknown is a large negative number.
        }
        int index = -1;
        double tick = 0; // seconds
        int64_t start = 0;
        Held<AVCodecContext, avcodec_free_context> codec;
        Held<AVFrame, av_frame_free> frame;
        std::deque<Packet> waiting;
        bool isDrained = false;
    };

    static double TimeOf(const Lane& lane)
    {
        return double(lane.frame->best_effort_timestamp - lane.start) * lane.tick;
    }

    // The next one into lane.frame. What is read of the other lane waits for its turn.
    bool Decode(Lane& lane)
    {
        for (;;) {
            const int result = avcodec_receive_frame(lane.codec.get(), lane.frame.get());
            if (result == 0)
                return true;
            if (result != AVERROR(EAGAIN) || lane.isDrained)
                return false;
            while (lane.waiting.empty() && !isRead) {
                Packet packet(av_packet_alloc());
                isRead = av_read_frame(format.get(), packet.get()) < 0;
                for (Lane* one : { &video, &audio })
                    if (!isRead && one->codec && packet && packet->stream_index == one->index)
                        one->waiting.push_back(std::move(packet));
            }
            lane.isDrained = lane.waiting.empty();
            avcodec_send_packet(lane.codec.get(), lane.isDrained ? nullptr : lane.waiting.front().get());
            if (!lane.isDrained)
                lane.waiting.pop_front();
        }
    }

    std::vector<uint8_t> Pixels()
    {
        const AVFrame& from = *video.frame;
        scaler.reset(sws_getCachedContext(scaler.release(), from.width, from.height, AVPixelFormat(from.format),
            video.codec->width, video.codec->height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
        const int colours = from.colorspace != AVCOL_SPC_UNSPECIFIED ? from.colorspace
            : from.height >= 720                                     ? SWS_CS_ITU709
                                                                     : SWS_CS_ITU601;
        sws_setColorspaceDetails(scaler.get(), sws_getCoefficients(colours), from.color_range == AVCOL_RANGE_JPEG,
            sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, 1 << 16, 1 << 16);
        std::vector<uint8_t> rgba(size_t(video.codec->width) * size_t(video.codec->height) * 4);
        uint8_t* const to[] = { rgba.data() };
        const int widths[] = { video.codec->width * 4 };
        sws_scale(scaler.get(), from.data, from.linesize, 0, from.height, to, widths);
        return rgba;
    }

    static int Read(void* self, uint8_t* to, int count)
    {
        Reader& reader = *static_cast<Reader*>(self);
        const int64_t read = reader.source.Read(reader.at, to, count, reader.isOver);
        reader.at += std::max<int64_t>(read, 0);
        return read > 0 ? int(read) : read == 0 ? AVERROR_EOF : AVERROR_EXIT;
    }
    static int64_t Seek(void* self, int64_t offset, int from)
    {
        Reader& reader = *static_cast<Reader*>(self);
        const int64_t length = reader.source.Length();
        if (from & AVSEEK_SIZE)
            return length > 0 ? length : -1;
        from &= ~AVSEEK_FORCE;
        if (from == SEEK_END && length <= 0)
            return -1;
        return reader.at = offset + (from == SEEK_CUR ? reader.at : from == SEEK_END ? length : 0);
    }

    struct CloseInput {
        void operator()(AVFormatContext* format) const { avformat_close_input(&format); }
    };
    struct CloseIo {
        void operator()(AVIOContext* io) const
        {
            av_freep(&io->buffer);
            avio_context_free(&io);
        }
    };
    struct FreeScaler {
        void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
    };
    FilmSource& source;
    const std::atomic<bool>& isOver;
    int64_t at = 0;
    std::unique_ptr<AVIOContext, CloseIo> io;
    std::unique_ptr<AVFormatContext, CloseInput> format;
    Held<SwrContext, swr_free> resampler;
    std::unique_ptr<SwsContext, FreeScaler> scaler;
    Lane video, audio;
    bool isRead = false; // to the end
};

// ---- The thread ----

FilmReel::FilmReel(std::shared_ptr<FilmSource> source)
    : source(std::move(source))
    , track(std::make_shared<Track>())
{
    this->source->Work();
    thread = std::thread(&FilmReel::Run, this);
}

FilmReel::~FilmReel()
{
    {
        const std::lock_guard lock(mutex);
        isOver = true;
    }
    wake.notify_all();
    source->Wake();
    thread.join();
    source->Rest();
}

void FilmReel::Run()
{
    try {
        Reader reader(*source, isOver);
        Facts known = reader.Tell();
        if (reader.HasSound())
            known.sound = Clip::Of("Film", track, 2, Mixer::rate, std::llround(known.seconds * Mixer::rate));
        std::unique_lock lock(mutex);
        facts = known;
        int from = 0; // what comes before was not asked for
        bool isSoundAtEnd = !reader.HasSound();
        while (!isOver) {
            if (sought >= 0) {
                from = std::exchange(sought, -1);
                isAtEnd = false;
                isSoundAtEnd = !reader.HasSound();
                frames.clear();
                track->Clear();
                lock.unlock();
                reader.GoTo(from / known.rate);
                lock.lock();
                continue;
            }
            const bool wantsSound = !isSoundAtEnd && double(track->End()) / Mixer::rate < playedTo + soundAhead;
            const bool wantsFrame = !isAtEnd && frames.size() < framesAhead;
            if (!wantsSound && !wantsFrame) {
                source->Rest();
                wake.wait(lock);
                continue;
            }
            track->Forget(std::llround((playedTo - 1) * Mixer::rate));
            lock.unlock();
            std::optional<Frame> next;
            if (wantsFrame)
                next = reader.NextFrame(known.rate, from);
            else
                isSoundAtEnd = !reader.NextSound(*track);
            lock.lock();
            if (sought >= 0)
                continue; // What was read belongs to the place before.
            if (next)
                frames.push_back(std::move(*next));
            else if (wantsFrame)
                isAtEnd = true;
        }
    } catch (const std::exception& failure) {
        const std::lock_guard lock(mutex);
        error = failure.what();
    }
    source->Rest();
}

std::optional<FilmReel::Facts> FilmReel::Known() const
{
    const std::lock_guard lock(mutex);
    return frames.empty() && !isAtEnd ? std::nullopt : facts;
}

std::string FilmReel::Error() const
{
    const std::lock_guard lock(mutex);
    return !error.empty() ? error : isAtEnd && frames.empty() && source->IsBroken() ? "it broke off" : "";
}

bool FilmReel::IsAhead() const
{
    const std::lock_guard lock(mutex);
    return sought < 0 && (isAtEnd || frames.size() >= framesAhead / 2);
}

bool FilmReel::HasMore() const
{
    const std::lock_guard lock(mutex);
    return sought < 0 && !frames.empty();
}

bool FilmReel::HasEnded() const
{
    const std::lock_guard lock(mutex);
    return sought < 0 && frames.empty() && isAtEnd;
}

std::optional<FilmReel::Frame> FilmReel::Take(int number)
{
    const std::lock_guard lock(mutex);
    std::optional<Frame> last;
    while (sought < 0 && !frames.empty() && frames.front().number <= number) {
        last = std::move(frames.front());
        frames.pop_front();
    }
    playedTo = facts ? number / facts->rate : 0;
    source->Work();
    wake.notify_all();
    return last;
}

void FilmReel::Seek(int number)
{
    const std::lock_guard lock(mutex);
    sought = number;
    playedTo = facts ? number / facts->rate : 0;
    source->Work();
    wake.notify_all();
}

// ---- Bytes ----

std::shared_ptr<FilmSource> FilmSource::Of(std::string bytes)
{
    const auto source = std::make_shared<FilmSource>();
    source->arrived = source->length = int64_t(bytes.size());
    source->bytes = std::move(bytes);
    return source;
}

std::shared_ptr<FilmSource> FilmSource::File(std::string path)
{
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file)
        return nullptr;
    const auto source = std::make_shared<FilmSource>();
    source->arrived = source->length = int64_t(file.tellg());
    source->path = std::move(path);
    return source;
}

std::shared_ptr<FilmSource> FilmSource::Arriving(std::string path)
{
    const auto source = std::make_shared<FilmSource>();
    source->file.open(path, std::ios::binary); // At once: when it is whole it may get another name.
    source->path = std::move(path);
    source->isOver = false;
    return source;
}

void FilmSource::Arrived(int64_t bytes, int64_t length)
{
    const std::lock_guard lock(mutex);
    arrived = bytes;
    this->length = length;
    if (wanted >= 0 && arrived > wanted)
        busy.emplace(); // Its reader goes on now; a script waits for it from here on.
    news.notify_all();
}

void FilmSource::End(bool isWhole)
{
    const std::lock_guard lock(mutex);
    isOver = true;
    isBroken = !isWhole;
    if (isWhole)
        length = arrived;
    if (wanted >= 0)
        busy.emplace();
    news.notify_all();
}

int64_t FilmSource::Read(int64_t at, uint8_t* to, int count, const std::atomic<bool>& isLeft)
{
    std::unique_lock lock(mutex);
    if (at >= arrived && !isOver && !isLeft) {
        wanted = at;
        busy.reset(); // The bytes come with later frames.
        news.wait(lock, [&] { return at < arrived || isOver || isLeft; });
        wanted = -1;
    }
    if (isLeft)
        return -1;
    const int64_t part = std::clamp(arrived - at, int64_t(0), int64_t(count));
    if (path.empty()) {
        std::memcpy(to, bytes.data() + at, size_t(part));
        return part;
    }
    lock.unlock();
    if (!file.is_open())
        file.open(path, std::ios::binary);
    file.clear();
    file.seekg(at);
    file.read(reinterpret_cast<char*>(to), part);
    return file.gcount();
}

int64_t FilmSource::Length()
{
    const std::lock_guard lock(mutex);
    return length;
}

bool FilmSource::IsBroken()
{
    const std::lock_guard lock(mutex);
    return isBroken;
}

void FilmSource::Wake()
{
    const std::lock_guard lock(mutex);
    news.notify_all();
}

void FilmSource::Work()
{
    const std::lock_guard lock(mutex);
    if (wanted < 0)
        busy.emplace();
}

void FilmSource::Rest()
{
    const std::lock_guard lock(mutex);
    busy.reset();
}
