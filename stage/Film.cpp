/*
 * Plays a film by moving position along and showing the picture that a FilmReel has ready for it.
 * Opening only hands the source to a new reel; Update then lets it read, takes over the film's
 * facts once they are known, and writes the picture that is due into the texture behind shown.
 * While isPlaying and isWaiting are both set, position and sound stand still until the reel is far
 * enough ahead. Events are raised in the middle of these calls, so their handlers may change the
 * state.
 */
#include "stage/Film.h"
#include "stage/FilmReel.h"
#include "stage/Scene.h"

COMPONENT(Film, Component)

Film::Film() = default;
Film::~Film() = default;

void Film::Open(const std::string& from)
{
    std::shared_ptr<FilmSource> source = find ? find(from) : FilmSource::File(from);
    if (source)
        return OpenSource(std::move(source));
    // OpenSource closes the film before; without a source it has to be done here.
    Close();
    Fail("no such film: " + from);
}

void Film::OpenSource(std::shared_ptr<FilmSource> source)
{
    Close();
    reel = std::make_unique<FilmReel>(std::move(source));
}

void Film::Close()
{
    sound.Stop();
    reel.reset();
    shown = {};
    track = {};
    position = 0;
    frame = -1;
    pictures = 0;
    length = 0;
    isReady = isPlaying = isWaiting = false;
}

void Film::Fail(const std::string& why)
{
    WriteLog(LogKind::Error, "[Video Controller] " + why);
    isPlaying = isWaiting = false;
    onError(why);
}

void Film::Enabled()
{
    if (!reel && !clip.empty())
        Open(clip);
}

void Film::Changed() { sound.Change(How()); }
void Film::SetVolume(float value)
{
    volume = value;
    Changed();
}
void Film::SetSpeed(float value)
{
    speed = value;
    Changed();
}

void Film::Play()
{
    if (isPlaying || !reel)
        return;
    if (isReady && frame + 1 >= pictures)
        SetFrame(0);
    isPlaying = isWaiting = true; // It begins when there is enough to go on.
    onPlay();
}

void Film::Pause()
{
    isPlaying = isWaiting = false;
    sound.Stop();
}

// The hundredth keeps rounding from giving the picture before: 10 at 25 a second becomes 0.4004 s,
// and Update gets 10.01 back, so 10.
void Film::SetFrame(int number) { SetPosition((float(number) + 0.01f) / rate); }

void Film::SetPosition(float seconds)
{
    if (!isReady || !reel)
        return;
    // The upper limit lies just inside the last picture: 100 at 25 a second allow 3.9604 s, which
    // is picture 99.
    position = std::clamp(double(seconds), 0.0, (pictures - 0.99) / double(rate));
    reel->Seek(int(position * rate));
    isWaiting = isPlaying;
    sound.Stop();
}

void Film::Update()
{
    if (!reel)
        return;
    reel->Go();
    if (!isReady) {
        const std::optional<FilmReel::Facts> facts = reel->Known();
        if (facts) {
            pictures = facts->pictures;
            rate = float(facts->rate);
            length = float(facts->seconds);
            track = reel->Sound();
            auto texture = std::make_unique<Texture>(facts->width, facts->height);
            shown = Sprite::Of(std::move(texture), "Film");
            isReady = true;
        }
    }
    if (const std::string error = reel->Error(); !error.empty()) {
        Pause();
        reel.reset(); // The last picture stays.
        return Fail(error);
    }
    if (!isReady)
        return;

    if (isWaiting && reel->IsAhead()) {
        isWaiting = false;
        sound.Play(track, How(), float(position));
    } else if (isPlaying && !isWaiting) {
        position += double(Clock::realStep * speed);
        if (sound.IsPlaying()) { // What is heard leads; a device takes it in pieces, so it is followed smoothly.
            const double ahead = double(sound.Position()) - position;
            // A gap of more than 0.2 s is jumped; one of 0.1 s shrinks by 0.005 s in this update.
            position += std::abs(ahead) > 0.2 ? ahead : ahead * 0.05;
        }
    }
    const bool isFirst = frame < 0;
    // Done while pausing or waiting too, so that a new position shows its picture.
    if (std::optional<FilmReel::Frame> next = reel->Take(int(position * rate))) {
        const Ref<Texture> texture = shown.Page();
        texture->Write(0, 0, texture->Width(), texture->Height(), std::move(next->rgba));
        if (const Ref<Picture> picture = Find<Picture>())
            picture->SetSprite(shown);
        frame = next->number;
        onFrame(frame);
    }
    if (isFirst && frame >= 0) {
        onReady();
        if (startsWhenReady)
            Play();
    }
    // A handler above may have paused or closed the film.
    if (!isPlaying || isWaiting || !reel)
        return;
    if (frame + 1 >= pictures || reel->HasEnded()) {
        // The last picture keeps its full time: number 99 at 25 a second stays until 4 s.
        if (position >= double(frame + 1) / rate) {
            Pause();
            onEnd();
        }
    } else if (!reel->HasMore()) {
        isWaiting = true;
        sound.Stop();
    }
}
