#pragma once
#include "stage/Fields.h"
#include "stage/Hook.h"
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Sound that is made while it is played: any samples, at any time, on any thread
struct SampleSource {
    virtual ~SampleSource() = default;
    virtual void Read(int64_t first, int count, float* to) = 0;
};

// A recording that can be played: Ogg, WAV or FLAC. Copies share it. Short ones are decoded when first played, long
// ones while they are heard.
class Clip {
public:
    Clip() = default;
    static Clip Find(std::string_view name); // none, with a line in the log, when there is none of that name
    static Clip Read(std::string name, std::string bytes); // none when these are no sound
    static Clip Open(const std::string& file);
    static Clip Of(std::string name, std::vector<float> samples, int channels, int rate);
    static Clip Of(std::string name, std::shared_ptr<SampleSource> source, int channels, int rate, int64_t length);

    explicit operator bool() const { return recording != nullptr; }
    bool operator==(const Clip&) const = default;

    const std::string& Name() const;
    float Seconds() const;
    int Channels() const;
    int Rate() const;                   // samples a second, of each channel
    int64_t Length() const;             // samples of each channel
    bool IsSpoken() const;              // Someone speaks: its file names the genre "Speech".
    std::vector<float> Samples() const; // those of all channels side by side

    // How the bytes of a sound are found by its name; the app puts its bundles behind it.
    static inline Hook<std::optional<std::string>(std::string_view name)> find;
    static void Refresh(); // Found ones are kept; from here on whoever asks again gets what was packed since.

private:
    friend class ClipReader;
    struct Recording;
    // Shared, because the audio thread may still play what the scene has let go.
    std::shared_ptr<const Recording> recording;
};

template <> struct Value<Clip> {
    static bool Parse(void* to, std::string_view text);
    static std::string Print(const void* from);
    static constexpr Type type {
        .kind = Type::Named, .wants = "the name of a sound", .copy = CopyValue<Clip>, .parse = Parse, .print = Print
    };
};

// Reads a clip from any place, as it is played.
class ClipReader {
public:
    explicit ClipReader(Clip clip);
    ClipReader(ClipReader&&) noexcept;
    ClipReader& operator=(ClipReader&&) noexcept;
    ~ClipReader();
    void Open(); // takes a moment for long clips; the first Read() does it otherwise
    // Samples from `first` on; silence before its beginning and after its end, unless it is read in circles.
    const float* Read(int64_t first, int count, bool inCircles);

private:
    friend class Clip;
    struct Stream;
    void Copy(int64_t first, int count, float* to);

    Clip clip;
    std::unique_ptr<Stream> stream; // Long clips only
    std::vector<float> window, spare;
    int64_t windowAt = 0;
};
