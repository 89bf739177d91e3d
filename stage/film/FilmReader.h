#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

// Takes an MP4 film apart: bytes in, pictures and sound out. It knows no clock. What does it lies in a library of its
// own, film.so, that is loaded with the first film: all that stands behind it would cost each start of the app 50 ms
// and 28 MB.
class FilmReader {
public:
    struct Bytes {
        virtual ~Bytes() = default;
        virtual int64_t Read(int64_t at, uint8_t* to, int count) = 0; // 0: the end; −1: nobody wants them any more
        virtual int64_t Length() = 0;                                 // 0: nobody knows
    };
    struct Facts {
        int width = 0, height = 0, pictures = 0;
        double rate = 25, seconds = 0; // rate: pictures a second
        bool hasSound = false;
    };
    struct Frame {
        int number = 0;
        std::vector<uint8_t> rgba;
    };
    struct Sound {
        int64_t at = 0;          // sample of the film
        std::vector<float> both; // left, right, left, …
    };

    virtual ~FilmReader() = default;
    virtual Facts Tell() const = 0;
    // None when there is no more.
    virtual std::optional<Frame> NextFrame(int from) = 0; // leaves out those before that number
    virtual std::optional<Sound> NextSound() = 0;
    virtual void GoTo(double seconds) = 0; // or a little before

    static std::unique_ptr<FilmReader> Open(Bytes& bytes, int soundRate); // throws when it is no film
};

extern "C" FilmReader* MakeFilmReader(FilmReader::Bytes& bytes, int soundRate); // in film.so
