#pragma once
#include "stage/Film.h"
#include "stage/film/FilmReader.h"
#include <atomic>
#include <deque>
#include <thread>

// Reads a film on a thread of its own, a few pictures and half a second of sound ahead of what is shown. Without
// threads each frame gives it a part of its time, and it begins when all of the film has arrived.
class FilmReel {
public:
    using Facts = FilmReader::Facts;
    using Frame = FilmReader::Frame;
    explicit FilmReel(std::shared_ptr<FilmSource> source);
    ~FilmReel();

    void Go();                          // once a frame
    std::optional<Facts> Known() const; // none: still reading, or it cannot be read
    Clip Sound() const;                 // none: it is silent
    std::string Error() const;
    bool IsAhead() const;                  // There is enough to begin.
    bool HasMore() const;                  // A further picture is read.
    bool HasEnded() const;                 // No further one will come.
    std::optional<Frame> Take(int number); // the last picture up to this one, if it is read; earlier ones are dropped
    void Seek(int number);                 // From here on.

private:
    class Track;
    struct Reading;
    using Lock = std::unique_lock<std::mutex>;
    void Run();
    bool Step(Lock& lock); // reads the next picture or piece of sound; false: there is enough

    const std::shared_ptr<FilmSource> source;
    mutable std::mutex mutex; // for all below
    std::condition_variable wake;
    std::optional<Facts> facts;
    std::string error;
    std::deque<Frame> frames;
    std::shared_ptr<Track> track; // shared with the mixer, which may play on for a moment
    double playedTo = 0;          // seconds
    int sought = -1;
    bool isAtEnd = false, isSoundAtEnd = false;
    std::atomic<bool> isOver = false;
    std::unique_ptr<Reading> reading; // the thread's own
    std::thread thread;
};
