/*
 * Takes a film apart with FFmpeg, which fetches its bytes through the Read and Seek callbacks.
 * Pictures and sound each have a Lane with its own decoder, but both lanes draw on one demuxer and
 * one end-of-film flag. Asking either lane for its next piece runs Decode, which parks packets of
 * the other lane until that one is asked. Pictures then go through the scaler to RGBA, sound
 * through the resampler to stereo floats. A jump must drop all that the lanes hold from the old
 * place.
 */
#include "stage/film/FilmReader.h"
#include <algorithm>
#include <cmath>
#include <deque>
#include <stdexcept>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

namespace {
// FFmpeg's free functions want the address of the pointer, so they can null it; here they null the
// deleter's own copy.
template <auto free> struct Freed {
    template <class T> void operator()(T* thing) const { free(&thing); }
};
}
template <class T, auto free> using Held = std::unique_ptr<T, Freed<free>>;
using Packet = Held<AVPacket, av_packet_free>;

namespace {
class Reader final : public FilmReader {
public:
    Reader(Bytes& bytes, int soundRate)
        : bytes(bytes)
        , soundRate(soundRate)
    {
        av_log_set_level(AV_LOG_QUIET); // What matters is told by Film.
        constexpr int size = 1 << 16;
        // FFmpeg hands this back to the callbacks, so the Reader must stay at its address as long
        // as io lives.
        io.reset(avio_alloc_context(static_cast<uint8_t*>(av_malloc(size)), size, 0, this, Read, nullptr, Seek));
        AVFormatContext* raw = avformat_alloc_context();
        raw->pb = io.get();
        // On failure this frees the context itself, so format takes it over only afterwards.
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
            swr_alloc_set_opts2(&swr, &both, AV_SAMPLE_FMT_FLT, soundRate, &audio.codec->ch_layout,
                audio.codec->sample_fmt, audio.codec->sample_rate, 0, nullptr);
            resampler.reset(swr);
            // Sound that can't be converted counts as none: without a codec hasSound is false and
            // Decode keeps no packets for that lane.
            if (swr_init(swr) < 0)
                audio.codec.reset();
        }
    }

    Facts Tell() const override
    {
        const AVStream& stream = *format->streams[video.index];
        Facts facts { .width = video.codec->width, .height = video.codec->height, .hasSound = audio.codec != nullptr };
        if (const double rate = av_q2d(stream.avg_frame_rate); rate > 0)
            facts.rate = rate;
        // The stream counts in its own time base, the container in AV_TIME_BASE. 128000 ticks of
        // 1/12800 s are 10 s, which at 25 pictures a second make 250 where the stream doesn't tell
        // their number.
        facts.seconds = stream.duration > 0 ? double(stream.duration) * av_q2d(stream.time_base)
                                            : double(format->duration) / AV_TIME_BASE;
        facts.pictures = stream.nb_frames > 0 ? int(stream.nb_frames) : int(std::lround(facts.seconds * facts.rate));
        return facts;
    }

    std::optional<Frame> NextFrame(int from) override
    {
        const double rate = Tell().rate;
        while (Decode(video)) {
            // The number comes from the picture's time, not from counting, so it holds after a
            // jump too: 0.4 s at 25 a second is picture 10. Pictures before the wanted one are
            // decoded but spared the conversion.
            const int number = int(std::lround(TimeOf(video) * rate));
            if (number >= from) // After a jump the decoder begins at a picture that is whole, and that lies before.
                return Frame { number, Pixels() };
        }
        return std::nullopt;
    }

    std::optional<Sound> NextSound() override
    {
        // Needs a film with hasSound, since Decode uses the lane's codec unchecked.
        if (!Decode(audio))
            return std::nullopt;
        // An upper bound, times two for left and right; afterwards it shrinks to what really came.
        // A failed conversion gives an empty Sound, not the end.
        std::vector<float> both(size_t(swr_get_out_samples(resampler.get(), audio.frame->nb_samples)) * 2);
        auto* to = reinterpret_cast<uint8_t*>(both.data());
        const int count = swr_convert(resampler.get(), &to, int(both.size() / 2),
            const_cast<const uint8_t**>(audio.frame->extended_data), audio.frame->nb_samples);
        both.resize(size_t(std::max(count, 0)) * 2);
        return Sound { std::llround(TimeOf(audio) * soundRate), std::move(both) };
    }

    void GoTo(double seconds) override
    {
        const AVStream& stream = *format->streams[video.index];
        // The cast cuts off fractions, so the added millisecond keeps a time just below a
        // picture's tick from landing before it: 0.28 s at 1/12800 gives 3596, past tick 3584,
        // never 3583.
        av_seek_frame(format.get(), video.index, int64_t((seconds + 0.001) / av_q2d(stream.time_base)) + video.start,
            AVSEEK_FLAG_BACKWARD);
        // Both lanes jump together, as they share the demuxer. A drained decoder takes packets
        // again only after a flush.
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
            // Must be set before the codec is opened.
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
        // Grows while only the other lane is asked for.
        std::deque<Packet> waiting;
        bool isDrained = false;
    };

    // Seconds since the lane's start: stamp 6400 with start 1280 and a tick of 1/12800 s gives
    // 0.4.
    static double TimeOf(const Lane& lane)
    {
        return double(lane.frame->best_effort_timestamp - lane.start) * lane.tick;
    }

    // The next one into lane.frame. What is read of the other lane waits for its turn.
    bool Decode(Lane& lane)
    {
        // Asks the decoder first, because one packet may yield several pictures or none. Only
        // EAGAIN means that it wants more; any other failure ends the lane.
        for (;;) {
            const int result = avcodec_receive_frame(lane.codec.get(), lane.frame.get());
            if (result == 0)
                return true;
            if (result != AVERROR(EAGAIN) || lane.isDrained)
                return false;
            while (lane.waiting.empty() && !isRead) {
                Packet packet(av_packet_alloc());
                isRead = av_read_frame(format.get(), packet.get()) < 0;
                // Once moved, the packet is null, which the condition checks before the second
                // lane looks at it. Packets of neither lane are freed here.
                for (Lane* one : { &video, &audio })
                    if (!isRead && one->codec && packet && packet->stream_index == one->index)
                        one->waiting.push_back(std::move(packet));
            }
            // Nothing waits only when reading has ended. The null packet then makes the decoder
            // give out the pictures it still holds back.
            lane.isDrained = lane.waiting.empty();
            avcodec_send_packet(lane.codec.get(), lane.isDrained ? nullptr : lane.waiting.front().get());
            if (!lane.isDrained)
                lane.waiting.pop_front();
        }
    }

    std::vector<uint8_t> Pixels()
    {
        const AVFrame& from = *video.frame;
        // Takes the old scaler and returns it if the sizes and format still match; otherwise it
        // frees it and makes another. Hence release, not get.
        scaler.reset(sws_getCachedContext(scaler.release(), from.width, from.height, AVPixelFormat(from.format),
            video.codec->width, video.codec->height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
        // Where the film doesn't name its colour matrix, the height decides: 720 rows or more
        // count as HD.
        const int colours = from.colorspace != AVCOL_SPC_UNSPECIFIED ? from.colorspace
            : from.height >= 720                                     ? SWS_CS_ITU709
                                                                     : SWS_CS_ITU601;
        sws_setColorspaceDetails(scaler.get(), sws_getCoefficients(colours), from.color_range == AVCOL_RANGE_JPEG,
            sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, 1 << 16, 1 << 16);
        const size_t size = size_t(video.codec->width) * size_t(video.codec->height) * 4;
        constexpr size_t beyond = 256; // The scaler writes whole blocks, also behind the last row.
        std::vector<uint8_t> rgba(size + beyond);
        uint8_t* const to[] = { rgba.data() };
        const int widths[] = { video.codec->width * 4 };
        sws_scale(scaler.get(), from.data, from.linesize, 0, from.height, to, widths);
        rgba.resize(size);
        return rgba;
    }

    static int Read(void* self, uint8_t* to, int count)
    {
        Reader& reader = *static_cast<Reader*>(self);
        // Only bytes that arrived move the place. FFmpeg wants an error code for the end, not 0.
        const int64_t read = reader.bytes.Read(reader.at, to, count);
        reader.at += std::max<int64_t>(read, 0);
        return read > 0 ? int(read) : read == 0 ? AVERROR_EOF : AVERROR_EXIT;
    }
    static int64_t Seek(void* self, int64_t offset, int from)
    {
        Reader& reader = *static_cast<Reader*>(self);
        const int64_t length = reader.bytes.Length();
        // Only a question for the length; the place stays.
        if (from & AVSEEK_SIZE)
            return length > 0 ? length : -1;
        from &= ~AVSEEK_FORCE;
        if (from == SEEK_END && length <= 0)
            return -1;
        // Nothing is fetched yet, the next Read starts here. With 1000 bytes, −8 from the end
        // gives 992.
        return reader.at = offset + (from == SEEK_CUR ? reader.at : from == SEEK_END ? length : 0);
    }

    struct CloseInput {
        void operator()(AVFormatContext* format) const { avformat_close_input(&format); }
    };
    struct CloseIo {
        void operator()(AVIOContext* io) const
        {
            // FFmpeg may have replaced the buffer given at the start, so the one to free is taken
            // from io.
            av_freep(&io->buffer);
            avio_context_free(&io);
        }
    };
    struct FreeScaler {
        void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
    };
    // Not owned: it must outlive the Reader.
    Bytes& bytes;
    const int soundRate;
    int64_t at = 0;
    // Stands before format, so that it is destroyed after it: format still points to it while
    // closing.
    std::unique_ptr<AVIOContext, CloseIo> io;
    std::unique_ptr<AVFormatContext, CloseInput> format;
    Held<SwrContext, swr_free> resampler;
    std::unique_ptr<SwsContext, FreeScaler> scaler;
    Lane video, audio;
    bool isRead = false; // to the end
};
}

// The plain C name lets it be looked up in the loaded library. The caller owns the result, and
// what the constructor throws comes through.
extern "C" FilmReader* MakeFilmReader(FilmReader::Bytes& bytes, int soundRate) { return new Reader(bytes, soundRate); }
