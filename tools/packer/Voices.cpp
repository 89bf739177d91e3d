/*
 * Makes the packed sound of one spoken line. PackLine takes the line apart, finds its mood, and
 * gets the voice either from a recording or, phrase by phrase, from espeak-ng. Raise brings both
 * to one channel at speechRate, which the later steps count on when they add samples one by one.
 * Room, trimming, loudness, chime and a last check follow in that order. Errors travel upward as
 * results, and PackLine turns the first one into a mistake and an empty string.
 */
#include "tools/packer/Voices.h"
#include "tools/packer/Pinyin.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <numbers>
#include <numeric>
#include <spawn.h>
#include <sstream>
#include <sys/wait.h>
#include <unistd.h>

namespace packer {
// ---- Reading a line ----

Result<SpokenLine> ReadSpokenLine(const std::string& line)
{
    std::istringstream words(line);
    SpokenLine spoken;
    words >> spoken.name;
    // Settings may stand anywhere after the name, even between words of the text. The other words
    // are joined with one space, however many stood there.
    for (std::string word; words >> word;) {
        if (word.starts_with("mood="))
            spoken.mood = word.substr(5);
        else if (word.starts_with("chime="))
            spoken.chime = word.substr(6);
        else if (word.starts_with("speed="))
            spoken.speed = word.substr(6);
        else if (word.starts_with("at="))
            spoken.at = std::strtof(word.c_str() + 3, nullptr);
        else
            spoken.text += (spoken.text.empty() ? "" : " ") + word;
    }
    if (spoken.text.empty())
        return Error { "the line " + spoken.name + " has no text" };
    return spoken;
}

// ---- Speaking ----

struct Mood {
    std::string speed, pitch;
};

static std::optional<Mood> FindMood(const Path& project, const SpokenLine& line)
{
    // A row counts only with three cells: name, speed, pitch. The line's own speed= goes before
    // the mood's; the pitch is the mood's in either case.
    std::istringstream moods(*ReadFile(project + "/content/voice/moods.txt"));
    for (std::string row; std::getline(moods, row);)
        if (const std::vector<std::string> cells = Split(row); cells.size() == 3 && cells[0] == line.mood)
            return Mood { line.speed.empty() ? cells[1] : line.speed, cells[2] };
    return {};
}

// Since its version 1.52 the voice draws its breath by the clock, unless it is told not to.
static bool BreathesByClock()
{
    static const bool does = std::system("espeak-ng --help | grep -q deterministic") == 0;
    return does;
}

// The voice is a file beside the dictionaries; it is found by its name alone, from within its folder.
static Result<Waves> Speak(const Path& project, const Phrase& phrase, const Mood& mood)
{
    // mkstemp fills in the X's and makes the file, so that two packers at work together do not
    // share one.
    std::string file = std::filesystem::temp_directory_path() / "spoken-XXXXXX";
    close(mkstemp(file.data()));
    // The pointers lead into phrase, mood and file, which outlive the child's start. The "--"
    // keeps words with a dash in front from being read as options.
    std::vector<const char*> arguments { "espeak-ng", "--load", "-v", phrase.voice.c_str(), "-s", mood.speed.c_str(),
        "-p", mood.pitch.c_str(), "-w", file.c_str(), "--", phrase.words.c_str(), nullptr };
    if (BreathesByClock())
        arguments.insert(arguments.begin() + 1, "-D");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addchdir_np(&actions, (project + "/content/voice").c_str());
    pid_t child = 0;
    // Stays -1 if no child was started, so a file is read only after one that ended with 0.
    int status = -1;
    if (posix_spawnp(&child, arguments[0], &actions, nullptr, const_cast<char**>(arguments.data()), environ) == 0)
        waitpid(child, &status, 0);
    posix_spawn_file_actions_destroy(&actions);
    const Result<Waves> waves = status == 0 ? ReadWaves(file) : Error { "espeak-ng does not speak it" };
    unlink(file.c_str());
    return waves;
}

// To the rate of speech, which keeps a chime's brightness beside the voice. One channel, from a lower rate.
static Waves Raise(const Waves& waves)
{
    constexpr int reach = 16;
    // One source sample is divided into parts, and each new sample moves on by step of them. From
    // 22,050 to 48,000, for example, common would be 150, parts 320 and step 147.
    const int common = std::gcd(speechRate, waves.rate), parts = speechRate / common, step = waves.rate / common;
    std::vector<std::array<float, 2 * reach>> weights(parts); // for each place between two samples
    for (int part = 0; part < parts; ++part)
        for (int i = 0; i < 2 * reach; ++i) {
            // x is the distance from the wanted place to sample i, between -16 and 16, where the
            // window reaches zero. For part 0 and i = 15 it is 0, which would divide zero by zero;
            // the weight there is 1.
            const double x = i - reach + 1 - double(part) / parts, turn = std::numbers::pi * x;
            weights[part][i] = x == 0 ? 1 : float(std::sin(turn) / turn * (0.5 + 0.5 * std::cos(turn / reach)));
        }
    const auto length = int64_t(waves.Length());
    Waves raised { speechRate, 1, std::vector<float>(size_t(length * parts / step)) };
    for (size_t to = 0; to < raised.samples.size(); ++to) {
        // With parts 320 and step 147, sample 3 lies at 441: source sample 1 and 121 parts, so
        // first is -14. The loop then starts at i = 14, and what lies outside the source counts as
        // silence. Of several channels the first is taken.
        const int64_t at = int64_t(to) * step, first = at / parts - reach + 1;
        for (int64_t i = std::max<int64_t>(0, -first); i < std::min<int64_t>(2 * reach, length - first); ++i)
            raised.samples[to] += weights[at % parts][i] * waves.samples[(first + i) * waves.channels];
    }
    return raised;
}

// Brings the voice near to how women's voices are spread over the tones: it is thin below and sharp above by itself.
static void Warm(Waves& waves)
{
    Filter filters[] = { HighPass(waves.rate, 110, 0.7), Bell(waves.rate, 240, 0.9, 4), Bell(waves.rate, 1150, 1.2, -5),
        Bell(waves.rate, 2000, 1.5, 3), Bell(waves.rate, 3700, 1.3, -7), Shelf(waves.rate, 6000, 8) };
    // Each sample passes through the filters in turn, by reference, because a filter carries its
    // past on to the next sample.
    for (float& sample : waves.samples)
        for (Filter& filter : filters)
            sample = filter(sample);
}

static void Trim(Waves& waves)
{
    const auto isHeard = [](float sample) { return std::abs(sample) > 0.004f; };
    const auto first = std::ranges::find_if(waves.samples, isHeard);
    // base() points just behind the last heard sample, so that one is kept. If nothing is heard,
    // first is the end and last the beginning, and the waves stay as they are.
    const auto last = std::find_if(waves.samples.rbegin(), waves.samples.rend(), isHeard).base();
    if (first >= last)
        return;
    waves.samples = { first, last };
    const size_t fade = std::min<size_t>(waves.samples.size() / 2, waves.rate / 14);
    for (size_t i = 0; i < fade; ++i) // The last sound ends with the breath, not at once.
        waves.samples[waves.samples.size() - 1 - i] *= std::sqrt(float(i) / fade);
}

// A small, soft room: the voice by itself falls silent between two words as no person does.
static void AddRoom(Waves& waves)
{
    constexpr double fadesIn = 0.22, walls[] = { 0.0231, 0.0267, 0.0293, 0.0319 };
    constexpr float share = 0.09f;
    // An eighth of a second more, so that the room can ring on after the last word.
    std::vector<float> room(waves.samples.size() + waves.rate / 8);
    waves.samples.resize(room.size());
    for (const double wall : walls) {
        std::vector<float> way(size_t(wall * waves.rate));
        // The share that is left after one way, so that 0.22 seconds of them bring the sound down
        // to a thousandth: for the first wall about 0.48.
        const auto kept = float(std::pow(0.001, wall / fadesIn));
        float dull = 0;
        for (size_t i = 0; i < room.size(); ++i) {
            // The ring holds what went in one way earlier, so it must be read before it is written
            // again.
            float& heard = way[i % way.size()];
            room[i] += heard;
            dull += (heard - dull) * 0.45f; // Each wall takes some of the brightness.
            heard = waves.samples[i] + kept * dull;
        }
    }
    // Added only now, since each wall has to hear the dry voice and not the echoes of the walls
    // before it.
    for (size_t i = 0; i < room.size(); ++i)
        waves.samples[i] += share * room[i];
}

// To the loudness of all sounds; what stands out above that is bent down softly.
static void Level(Waves& waves)
{
    const float gain = std::pow(10.f, (soundLoudness - Measure(waves, Listen::Sound).loudness) / 20);
    constexpr float knee = 0.5f, most = 0.8f;
    // Up to 0.5 a sample keeps its size; beyond that it nears 0.8 without passing it. A size of
    // 0.8 becomes 0.5 + 0.3 * tanh(1), about 0.73.
    for (float& sample : waves.samples) {
        sample *= gain;
        if (const float size = std::abs(sample); size > knee)
            sample = std::copysign(knee + (most - knee) * std::tanh((size - knee) / (most - knee)), sample);
    }
}

// The chime begins, and steps back when the voice comes in.
static void AddChime(Waves& waves, const Waves& chime, float at)
{
    // Both are taken before the silence goes in front, while Length() is still that of the voice
    // alone.
    const auto start = size_t(float(waves.rate) * at), end = start + waves.Length();
    waves.samples.insert(waves.samples.begin(), start, 0);
    waves.samples.resize(std::max(waves.samples.size(), chime.Length()));
    float gain = 0.8f;
    for (size_t i = 0; i < chime.Length(); ++i) {
        // The gain glides to its goal in about 0.03 seconds, as a sudden step would click. A chime
        // that outlasts the voice comes up again.
        gain += ((i < start || i > end ? 0.8f : 0.45f) - gain) / (0.03f * float(waves.rate));
        waves.samples[i] += gain * chime.samples[i];
    }
}

// Without a recording the machine speaks.
static Result<Waves> SpeakLine(const Path& project, const std::string& text, const Mood& mood)
{
    const Result<std::vector<Phrase>> phrases = ToPhrases(project, text);
    if (!phrases)
        return phrases.error();
    Waves waves { speechRate };
    for (const Phrase& phrase : *phrases) {
        const Result<Waves> spoken = Speak(project, phrase, mood);
        if (!spoken)
            return spoken.error();
        Waves part = Raise(*spoken);
        // Only the machine's voice is warmed; a recording goes without. Trimming each part first
        // leaves the pause below as the whole gap.
        Warm(part);
        Trim(part);
        if (!waves.samples.empty())
            waves.samples.resize(waves.samples.size() + waves.rate / 20); // a breath between two voices
        waves.samples.insert(waves.samples.end(), part.samples.begin(), part.samples.end());
    }
    return waves;
}

static Result<Waves> ReadRecording(const Path& file, const std::string& text)
{
    const std::string name = std::filesystem::path(file).filename();
    // The title holds the words that were spoken, so a line whose text was edited does not keep
    // its old recording.
    if (const std::string title = TitleOf(file); title != text)
        return Error { fmt::format("{} says \"{}\", not \"{}\": record it again", name, title, text) };
    const Result<Waves> waves = ReadWaves(file);
    if (!waves || waves->rate != 22050 || waves->channels != 1)
        return Error { name + " is no recording in mono with 22,050 samples a second" };
    Waves voice = Raise(*waves);
    Trim(voice);
    return voice;
}

std::string PackLine(const Path& project, const Bundle& bundle, Mistakes& mistakes)
{
    const auto fail = [&](const std::string& text) {
        mistakes.push_back({ bundle.sources.front(), bundle.lineNumber, text });
        return std::string();
    };
    const Result<SpokenLine> line = ReadSpokenLine(bundle.line);
    if (!line)
        return fail(line.error().text);

    // Wanted for a recorded line too, although only the machine's voice uses it.
    const std::optional<Mood> mood = FindMood(project, *line);
    if (!mood)
        return fail("mood= wants a name from content/voice/moods.txt, not " + line->mood);

    const Result<Waves> voice = bundle.sources.size() > 1 ? ReadRecording(project + "/" + bundle.sources[1], line->text)
                                                          : SpeakLine(project, line->text, *mood);
    if (!voice)
        return fail(voice.error().text);
    Waves waves = *voice;
    // The room comes first, so that Trim cuts its silent rest and Level measures the voice
    // together with it. The chime comes after Level, or it would change how loud the voice
    // becomes.
    AddRoom(waves);
    Trim(waves);
    Level(waves);
    if (!line->chime.empty()) {
        const Result<Waves> chime = ReadWaves(project + "/content/sounds/" + line->chime + ".ogg");
        if (!chime)
            return fail("there is no sound " + line->chime + " for its chime");
        AddChime(waves, Raise(*chime), line->at);
    }
    if (const std::string complaint = Complaint(Measure(waves, Listen::Sound), Listen::Sound); !complaint.empty())
        return fail("the line " + line->name + " " + complaint);
    return WriteSpeech(waves);
}
}
