/*
 * Decodes a film ahead of its player and hands over the bytes it is decoded from. Step does one
 * piece of work at a time, called by Run on the reel's thread or, without threads, by Go within a
 * frame. Take and Seek tell it through playedTo and sought where the player is, and wake it. Its
 * reader fetches bytes through Reading from FilmSource::Read, which blocks until they have
 * arrived. The reel's mutex is taken before the source's, and it is released while the reader
 * works, so that the player never waits for decoding or for bytes.
 */
#include "stage/FilmReel.h"
#include "stage/Beside.h"
#include <cmath>
#include <cstring>
#include <fstream>

static constexpr size_t framesAhead = 6;
static constexpr double soundAhead = 0.5; // seconds

// ---- Its sound, as it is decoded ----

class FilmReel::Track final : public SampleSource {
public:
    // Only the first piece after emptiness sets the place; later ones are taken to follow without
    // a gap.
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
        // Counted in pairs of left and right: with first at 1000 and 500 pairs held, Forget(1200)
        // drops 200 pairs, which are 400 floats.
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
                // What is not held, before or after, is heard as silence, so the mixer never waits
                // for the decoder.
                const int64_t at = (from + i - first) * 2 + side;
                *to++ = at >= 0 && at < int64_t(samples.size()) ? samples[at] : 0;
            }
    }

private:
    mutable std::mutex mutex;
    std::deque<float> samples; // left, right, left, …
    int64_t first = 0;
};

// ---- The thread ----

struct FilmReel::Reading final : FilmReader::Bytes {
    explicit Reading(FilmReel& reel)
        : reel(reel)
        , reader(FilmReader::Open(*this, Mixer::rate))
        , known(reader->Tell())
    {
    }
    int64_t Read(int64_t at, uint8_t* to, int count) override { return reel.source->Read(at, to, count, reel.isOver); }
    int64_t Length() override { return reel.source->Length(); }

    // The order of these three matters: the reader is made with this object and may read through
    // reel at once, and known is asked of the reader.
    FilmReel& reel;
    const std::unique_ptr<FilmReader> reader;
    const Facts known;
    int from = 0; // What comes before was not asked for.
};

FilmReel::FilmReel(std::shared_ptr<FilmSource> source)
    : source(std::move(source))
    , track(std::make_shared<Track>())
{
    if (!hasThreads)
        return;
    // The parameter of the same name has been moved from, hence this->. Work comes before the
    // thread starts, so that there is no moment in which the source seems idle.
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
    // The thread may be blocked in the source instead of on wake; this lets it see isOver there,
    // and without it join could wait for bytes forever.
    source->Wake();
    if (thread.joinable())
        thread.join();
    source->Rest();
}

void FilmReel::Run()
{
    Lock lock(mutex);
    while (!isOver && error.empty())
        if (!Step(lock)) {
            source->Rest();
            // The mutex is held from Step up to this wait, so a Take or Seek cannot slip in
            // between and have its notice lost or its Work undone by Rest. A needless wakeup only
            // costs one more Step.
            if (error.empty())
                wake.wait(lock);
        }
    source->Rest();
}

void FilmReel::Go()
{
    // Without threads, a Read that waited for bytes would hold up the very frames that bring them.
    if (hasThreads || !source->IsOver())
        return;
    using std::chrono::steady_clock;
    const auto until = steady_clock::now() + std::chrono::milliseconds(8);
    Lock lock(mutex);
    // The time is looked at after each Step, so one long Step can exceed the 8 ms.
    while (error.empty() && Step(lock) && steady_clock::now() < until) { }
}

// Called with the lock held and returns with it held, though it lets go in between. True means
// call again; false means there is enough, or error is set.
bool FilmReel::Step(Lock& lock)
try {
    if (!reading) {
        lock.unlock();
        auto opened = std::make_unique<Reading>(*this);
        lock.lock();
        reading = std::move(opened);
        facts = reading->known;
        isSoundAtEnd = !facts->hasSound;
        return true;
    }
    FilmReader& reader = *reading->reader;
    if (sought >= 0) {
        // The request is used up before the lock is released, so a Seek during GoTo is a new one
        // and is served by the next Step. GoTo takes seconds: picture 50 at 25 a second is 2.
        reading->from = std::exchange(sought, -1);
        isAtEnd = false;
        isSoundAtEnd = !facts->hasSound;
        frames.clear();
        track->Clear();
        lock.unlock();
        reader.GoTo(reading->from / reading->known.rate);
        lock.lock();
        return true;
    }
    // After Clear, End() is 0, so sound is wanted again at any new place. Pictures go first when
    // both are wanted.
    const bool wantsSound = !isSoundAtEnd && double(track->End()) / Mixer::rate < playedTo + soundAhead;
    const bool wantsFrame = !isAtEnd && frames.size() < framesAhead;
    if (!wantsSound && !wantsFrame)
        return false;
    // One second behind the player is kept: at 3 s, what lies before 2 s goes.
    track->Forget(std::llround((playedTo - 1) * Mixer::rate));
    lock.unlock();
    std::optional<Frame> next;
    bool isSilent = false;
    if (wantsFrame)
        next = reader.NextFrame(reading->from);
    else if (const std::optional<FilmReader::Sound> sound = reader.NextSound())
        track->Add(sound->at, sound->both);
    else
        isSilent = true;
    lock.lock();
    // A Seek came while the lock was released. The picture is dropped here, and sound that was
    // added goes with the Clear in the next Step.
    if (sought >= 0)
        return true; // What was read belongs to the place before.
    isSoundAtEnd |= isSilent;
    if (next)
        frames.push_back(std::move(*next));
    else if (wantsFrame)
        isAtEnd = true;
    return true;
} catch (const std::exception& failure) {
    // The reader can throw while the lock is released, but error and the callers need it held.
    if (!lock.owns_lock())
        lock.lock();
    error = failure.what();
    return false;
}

std::optional<FilmReel::Facts> FilmReel::Known() const
{
    const std::lock_guard lock(mutex);
    // The facts are held back until a first picture is there, or it is certain that none will
    // come.
    return frames.empty() && !isAtEnd ? std::nullopt : facts;
}

Clip FilmReel::Sound() const
{
    const std::lock_guard lock(mutex);
    return facts && facts->hasSound
        ? Clip::Of("Film", track, 2, Mixer::rate, std::llround(facts->seconds * Mixer::rate))
        : Clip();
}

std::string FilmReel::Error() const
{
    const std::lock_guard lock(mutex);
    // A broken source is reported only when the pictures read before the break have been taken.
    return !error.empty() ? error : isAtEnd && frames.empty() && source->IsBroken() ? "it broke off" : "";
}

bool FilmReel::IsAhead() const
{
    const std::lock_guard lock(mutex);
    // Until Step has served a Seek, the pictures held belong to the old place and do not count;
    // the same test stands in the methods below.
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
    // With 10 to 13 held, Take(12) returns 12, drops 10 and 11, and leaves 13.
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
    // Opened at its end, so that tellg gives the size.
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
    // The length may have been unknown until now.
    if (isWhole)
        length = arrived;
    if (wanted >= 0)
        busy.emplace();
    news.notify_all();
}

int64_t FilmSource::Read(int64_t at, uint8_t* to, int count, const std::atomic<bool>& isLeft)
{
    std::unique_lock lock(mutex);
    // Waits only when there is nothing at all at this place; otherwise a short piece is returned,
    // such as 100 bytes for 400 wanted at 900 when 1000 have arrived.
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
    // Only the reader uses file, so the slow part needs no lock and Arrived is not held up.
    lock.unlock();
    if (!file.is_open())
        file.open(path, std::ios::binary);
    // A read that met the end leaves its failure set, and seekg would then do nothing.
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

bool FilmSource::IsOver()
{
    const std::lock_guard lock(mutex);
    return isOver;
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
    // A reader that waits for bytes is not busy; Arrived or End marks it when it can go on.
    if (hasThreads && wanted < 0)
        busy.emplace();
}

void FilmSource::Rest()
{
    const std::lock_guard lock(mutex);
    busy.reset();
}
