#pragma once
#include "stage/Component.h"
#include "stage/Event.h"
#include "stage/Hook.h"
#include "stage/Picture.h"
#include "stage/Sound.h"
#include <atomic>
#include <condition_variable>
#include <fstream>
#include <mutex>

class FilmReel;

// What a film is read from: bytes, or a file that may still be arriving. Its reader waits for what is not there yet.
class FilmSource {
public:
    static std::shared_ptr<FilmSource> Of(std::string bytes);
    static std::shared_ptr<FilmSource> File(std::string path);     // one that is whole; none when there is none
    static std::shared_ptr<FilmSource> Arriving(std::string path); // There is such a file, empty.

    // For whoever writes an arriving file: how much of it can be read, and how long it will be; 0 when nobody knows.
    void Arrived(int64_t bytes, int64_t length);
    void End(bool isWhole);

private:
    friend class FilmReel;
    int64_t Read(int64_t at, uint8_t* to, int count, const std::atomic<bool>& isLeft); // 0: the end; −1: isLeft
    int64_t Length();
    bool IsOver(); // Nothing more will arrive.
    bool IsBroken();
    void Wake();
    void Work(); // Its reader has something to do, and a script waits for it …
    void Rest(); // … until it has done it, or waits for bytes that come with later frames.

    std::string bytes, path;
    std::ifstream file; // its reader's
    std::mutex mutex;   // for all below
    std::condition_variable news;
    int64_t arrived = 0, length = 0, wanted = -1; // wanted: what the reader waits for
    bool isOver = true, isBroken = false;
    std::optional<Clock::Awaited> busy;
};

// Plays an MP4 film into its object's picture, with its sound in step. It stands still while it waits for its bytes,
// and ends with its object.
//     film->Open("https://…/lesson3.mp4");     film->onEnd.Add<&Course::Next>(this);
class Film : public Component {
public:
    FIELDS(clip, startsWhenReady, volume, speed)
    METHODS(Open, Close, Play, Pause, IsReady, IsPlaying, IsWaiting, Position, Length, Frame, FrameCount, FrameRate,
        SetPosition, SetFrame, SetVolume, SetSpeed, onReady, onPlay, onFrame, onEnd, onError)
    Film();
    ~Film() override;

    void Open(const std::string& from); // a packaged film's name, a file or an address
    void OpenSource(std::shared_ptr<FilmSource> source);
    void Close();

    void Play(); // from the beginning when it has ended; as soon as it is ready
    void Pause();
    void SetPosition(float seconds); // The picture there is shown as soon as it is read, also while the film pauses.
    void SetFrame(int frame);        // counted from 0
    void SetVolume(float value);
    void SetSpeed(float value);

    bool IsReady() const { return isReady; }
    bool IsPlaying() const { return isPlaying; }
    bool IsWaiting() const { return isWaiting; } // It would play, but its bytes are still on their way.
    float Position() const { return float(position); }
    float Length() const { return length; }
    int Frame() const { return frame; } // the one that is shown; −1: none yet
    int FrameCount() const { return pictures; }
    float FrameRate() const { return rate; } // pictures a second
    const Sprite& Shown() const { return shown; }

    Event<> onReady; // All about the film is known, and its first picture is there.
    Event<> onPlay;
    Event<int> onFrame; // told of each picture that is shown
    Event<> onEnd;
    Event<std::string> onError;

    // How an address or a packaged film's name becomes bytes; the app puts its network and bundles behind it.
    static inline Hook<std::shared_ptr<FilmSource>(const std::string& from)> find;

    void Enabled() override;
    void Update() override;
    void Disabled() override { Pause(); }
    void Changed() override;

protected:
    bool startsWhenReady = false; // plays without being told

private:
    Playback How() const { return { SoundKind::Voice, volume, speed }; }
    void Fail(const std::string& why);

    std::string clip; // opened when it is first shown
    float volume = 1, speed = 1;

    std::unique_ptr<FilmReel> reel;
    Sprite shown;
    SoundPlayer sound;
    double position = 0;
    int frame = -1, pictures = 0;
    float length = 0, rate = 25;
    Clip track;
    bool isReady = false, isPlaying = false, isWaiting = false;
};
