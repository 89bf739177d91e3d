/*
 * Plays a short film whose pictures show their own numbers, and checks that picture, sound and
 * position agree. Pass moves time on in small frames and lets the work in the background catch up
 * before each, so the tests do not depend on how fast the machine is. Seen reads the number from
 * the pixels, independent of what the film says of itself. The later tests listen to the recorded
 * sound, feed the file in bit by bit, and open things that are no film.
 */
#include "stage/Film.h"
#include "stage/Scene.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <thread>

// stage/tests/numbers.mp4: 125 pictures, 25 a second. Eight bars, each dark or light, tell a picture's own number; the
// sound is 200 Hz higher from second to second.
static const std::string file = "stage/tests/numbers.mp4";

struct FilmTest : testing::Test {
    ~FilmTest()
    {
        film->Close();
        Scene::EndRun();
    }
    void Pass(double seconds)
    {
        // Time goes in steps of 0.02, so 0.1 seconds are 5 frames.
        for (int i = 0; i < std::lround(seconds * 50); ++i) {
            while (Clock::Awaited::count > 0)
                std::this_thread::yield();
            Scene::Frame(0.02);
        }
    }
    int Seen() const
    {
        const Pixels pixels = film->Shown().Page()->Read();
        int number = 0;
        // Each bar is 40 pixels wide and is read at its middle in row 50, the highest bit first:
        // dark but for the sixth and eighth bar is 4 + 1 = 5.
        for (int bar = 0; bar < 8; ++bar)
            number = number * 2 + (pixels.rgba[size_t(50 * pixels.width + bar * 40 + 20) * 4] > 160);
        return number;
    }
    Ref<Object> object = Object::New("Screen", Scene::Root());
    Ref<Picture> picture = object->Add<Picture>();
    Ref<Film> film = object->Add<Film>();
};

TEST_F(FilmTest, PlaysSeeksAndEndsOnTheExactPicture)
{
    int shown = 0, ends = 0;
    film->onFrame.Add(film.Get(), [&](int number) {
        ++shown;
        EXPECT_EQ(Seen(), number);
    });
    film->onEnd.Add(film.Get(), [&] { ++ends; });
    film->Open(file);
    Pass(0.1);
    ASSERT_TRUE(film->IsReady());
    EXPECT_EQ(picture->GetSprite(), film->Shown());
    EXPECT_EQ(film->FrameCount(), 125);
    EXPECT_NEAR(film->Length(), 5, 0.03);
    EXPECT_EQ(Seen(), 0);

    film->Play();
    Pass(2);
    EXPECT_NEAR(film->Frame(), 49, 1);
    // Pictures count from 0, so having reached 49 means that 50 were shown, each once.
    EXPECT_EQ(shown, film->Frame() + 1) << "a picture was left out";

    film->Pause();
    // Far ahead, far back, from one picture to the next, and to both ends.
    for (const int number : { 100, 3, 77, 24, 25, 124, 0 }) {
        film->SetFrame(number);
        Pass(0.1);
        EXPECT_EQ(film->Frame(), number);
        EXPECT_EQ(Seen(), number);
    }
    film->SetPosition(4);
    // One second is left, which takes half a second at this speed; 0.7 is enough to reach the end.
    film->SetSpeed(2);
    film->Play();
    Pass(0.7);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Seen(), 124);
    EXPECT_FALSE(film->IsPlaying());
    film->Play(); // once more, from the beginning
    Pass(0.1);
    // At double speed 0.1 seconds are 5 pictures, so it did start over.
    EXPECT_LT(film->Frame(), 8);
}

TEST_F(FilmTest, IsHeardInStep)
{
    film->Open(file);
    Pass(0.1);
    film->SetPosition(1.9f);
    film->Play();
    Pass(0.1); // It has begun.
    ASSERT_TRUE(film->IsReady());
    Mixer::Record();
    const float from = film->Position();
    Pass(1);
    const std::vector<float> both = Mixer::Recorded().Samples();
    const auto hertz = [&](float second) { // from where the wave goes up through 0
        // Recording began at this position, so a second of the film is found that much earlier in
        // it.
        const size_t start = size_t((second - from) * Mixer::rate), count = Mixer::rate / 10;
        int waves = 0;
        // The samples of both channels alternate; only the first is looked at. Waves in a tenth of
        // a second times 10 give hertz, in steps of 10.
        for (size_t i = start; i < start + count; ++i)
            waves += both[i * 2] <= 0 && both[i * 2 + 2] > 0;
        return waves * 10;
    };
    // Both are within the third second, close to its ends. Sound that is off by much more than
    // 0.05 seconds would bring in the tone of a neighbouring second, 500 or 900.
    EXPECT_NEAR(hertz(2.05f), 700, 20);
    EXPECT_NEAR(hertz(2.85f), 700, 20);
}

TEST_F(FilmTest, PlaysWhileItArrivesAndWaitsForWhatIsLate)
{
    const std::string whole = [] {
        std::ifstream stream(file, std::ios::binary);
        return std::string { std::istreambuf_iterator<char>(stream), {} };
    }();
    const std::string part = testing::TempDir() + "arriving.mp4";
    std::ofstream disk(part, std::ios::binary);
    const auto source = FilmSource::Arriving(part);
    std::string error;
    film->onError.Add(film.Get(), [&](std::string why) { error = why; });
    film->OpenSource(source);
    size_t sent = 0;
    const auto send = [&](size_t upTo) {
        disk.write(whole.data() + sent, std::streamsize(upTo - sent));
        // The bytes must be in the file before the source is told that they have arrived.
        disk.flush();
        source->Arrived(int64_t(sent = upTo), int64_t(whole.size()));
    };
    film->Play();
    Pass(0.5);
    EXPECT_FALSE(film->IsReady());
    send(whole.size() / 2);
    Pass(0.3);
    EXPECT_GT(film->Frame(), 3);
    Pass(5);
    const int stopped = film->Frame();
    EXPECT_TRUE(film->IsWaiting());
    // Half of the bytes are about half of the 125 pictures, but the bytes are not spread evenly
    // over them.
    EXPECT_NEAR(stopped, 62, 25);
    send(whole.size() * 3 / 4);
    Pass(0.5);
    // Half a second is 12 pictures.
    EXPECT_NEAR(film->Frame(), stopped + 12, 4) << "it goes on where it stood";
    // The last quarter will not come: it plays what it has and then tells of it.
    source->End(false);
    Pass(5);
    EXPECT_EQ(error, "it broke off");
    std::filesystem::remove(part);
}

TEST_F(FilmTest, TellsWhatCannotBePlayed)
{
    std::vector<std::string> errors;
    film->onError.Add(film.Get(), [&](std::string why) { errors.push_back(why); });
    film->Open("no/such.mp4");
    // Opened with no frame in between; the first failure must still be told, which makes three in
    // all.
    film->OpenSource(FilmSource::Of("This is no film."));
    Pass(0.1);
    film->OpenSource(FilmSource::Of(""));
    Pass(0.1);
    EXPECT_EQ(errors.size(), 3);
    EXPECT_FALSE(film->IsPlaying());
}
