/*
 * Plays generated tones through Sound components and the shared Mixer, and checks both what is
 * listed as playing and the samples that come out. A typical test sets something up, lets frames
 * pass and then looks. Where the wave itself matters, Mixer::Record begins a recording,
 * Mixer::Recorded hands it over, and the fixture's helpers take one channel of it and measure its
 * loudness or its corners.
 */
#include "stage/Sound.h"
#include "stage/Microphone.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>
#include <numbers>

// The wave is a cosine, so a tone begins at full volume and not at zero: its start is abrupt
// unless the player softens it.
static Clip Tone(std::string name, float seconds, float hertz = 440, float volume = 0.5f, int rate = Mixer::rate)
{
    std::vector<float> samples(size_t(seconds * float(rate)));
    for (size_t i = 0; i < samples.size(); ++i)
        samples[i] = volume * std::cos(2 * std::numbers::pi_v<float> * hertz * float(i) / float(rate));
    return Clip::Of(std::move(name), std::move(samples), 1, rate);
}

struct SoundTest : testing::Test {
    ~SoundTest() { Scene::EndRun(); }
    static void Pass(float seconds)
    {
        // Time is rounded to whole frames of 0.02 s: 0.4 gives 20 frames, 0.02 gives exactly one.
        for (int i = 0; i < std::lround(seconds * 50); ++i)
            Scene::Frame(0.02);
    }
    static std::vector<float> Left(const Clip& clip)
    {
        const std::vector<float> both = clip.Samples();
        std::vector<float> left;
        for (size_t i = 0; i < both.size(); i += 2)
            left.push_back(both[i]);
        return left;
    }
    static float Peak(std::span<const float> samples)
    {
        float peak = 0;
        for (const float sample : samples)
            peak = std::max(peak, std::abs(sample));
        return peak;
    }
    // How far the wave bends from one sample to the next: a click is a corner.
    static float Corner(std::span<const float> samples)
    {
        // This is the second difference: a straight ramp gives 0, while 0, 0, 0.5 gives 0.5. Fewer
        // than three samples count as 0.
        float corner = 0;
        for (size_t i = 2; i < samples.size(); ++i)
            corner = std::max(corner, std::abs(samples[i] - 2 * samples[i - 1] + samples[i - 2]));
        return corner;
    }
    Ref<Object> object = Object::New("Bell", Scene::Root());
    Ref<Sound> sound = object->Add<Sound>();
};

TEST_F(SoundTest, TellsWhatIsHeardAndForHowLong)
{
    const struct {
        float pitch;
        bool isMuted, loops;
        float endsAfter;
    } cases[] = { { 1, false, false, 1 }, { 2, false, false, 0.5f }, { 1, true, false, 1 }, { 1, false, true, 99 } };
    for (const auto& c : cases) {
        sound->SetPitch(c.pitch);
        sound->SetMuted(c.isMuted);
        sound->SetLoops(c.loops);
        sound->Play(Tone("Tone", 1));
        Pass(0.4f);
        ASSERT_EQ(Mixer::Playing().size(), 1u);
        EXPECT_EQ(Mixer::Playing()[0].clip, "Tone");
        EXPECT_EQ(Mixer::Playing()[0].volume, c.isMuted ? 0 : 1);
        EXPECT_NEAR(sound->Position(), 0.4f * c.pitch, 0.001f);
        EXPECT_EQ(sound->Length(), 1);
        // Goes to one frame before the expected end, so the two checks catch an end that comes
        // early or late. At pitch 2 that is 0.4 + 0.08 + 0.02 = 0.5; a loop is followed for 3 s.
        Pass(std::min(c.endsAfter, 3.f) - 0.4f - 0.02f);
        EXPECT_TRUE(sound->IsPlaying());
        Pass(0.02f);
        EXPECT_EQ(sound->IsPlaying(), c.loops);
    }
    object->SetActive(false);
    EXPECT_TRUE(Mixer::Playing().empty());
}

TEST_F(SoundTest, PausesSeeksAndStopsByItself)
{
    sound->Play(Tone("Tone", 10));
    Pass(1);
    sound->Pause();
    Pass(1);
    EXPECT_FALSE(sound->IsPlaying());
    EXPECT_NEAR(sound->Position(), 1, 0.001f);
    sound->Resume();
    sound->SetPosition(9.5f);
    Pass(0.4f);
    EXPECT_TRUE(sound->IsPlaying());
    Pass(0.1f);
    EXPECT_FALSE(sound->IsPlaying());

    BackgroundPlayer().Play(Tone("Song", 10), { .kind = SoundKind::Music, .loops = true });
    BackgroundPlayer().StopAfter(20);
    Pass(10);
    // The 20 s run on through the change of clip: 19.9 is still playing, 20.1 is not. Next alone
    // would last 30 s, so only the timer can end it.
    BackgroundPlayer().Play(Tone("Next", 30), { .kind = SoundKind::Music });
    Pass(9.9f);
    EXPECT_TRUE(BackgroundPlayer().IsPlaying());
    Pass(0.2f);
    EXPECT_FALSE(BackgroundPlayer().IsPlaying());

    BackgroundPlayer().Play(Tone("Song", 30), { .kind = SoundKind::Music });
    BackgroundPlayer().StopAfter(5);
    // Zero takes the timer back; with the 5 s still set, the song would be silent below.
    BackgroundPlayer().StopAfter(0);
    Pass(10);
    EXPECT_TRUE(BackgroundPlayer().IsPlaying());
}

TEST_F(SoundTest, MusicGoesOnWhereItStoppedButAStoryBeginsAnew)
{
    sound->SetKind(SoundKind::Music);
    sound->SetLoops(true);
    sound->Play(Tone("Song", 30));
    Pass(4);
    sound->Stop();
    sound->Play();
    EXPECT_NEAR(sound->Position(), 4, 0.1f);
    sound->SetPosition(0);
    EXPECT_EQ(sound->Position(), 0);
    for (int evening = 0; evening < 2; ++evening) {
        BackgroundPlayer().Play(Tone("Story", 30), { .kind = SoundKind::Music, .loops = true }, 0);
        EXPECT_EQ(BackgroundPlayer().Position(), 0);
        Pass(4);
    }
}

TEST_F(SoundTest, ManyTogetherStayBelowTheLimitAndKeepTheirShape)
{
    Mixer::Record();
    std::vector<Ref<Sound>> all;
    // One starts per frame, the last at 0.38 s, and each lasts 0.5 s, so for a while all 20 sound
    // at once. Simply added up, their volumes of 0.5 could reach 10.
    for (int i = 0; i < 20; ++i) {
        all.push_back(object->Add<Sound>());
        all.back()->Play(Tone("Tone", 0.5f, 200 + 40.f * float(i)));
        Pass(0.02f);
    }
    Pass(0.6f);
    const std::vector<float> heard = Left(Mixer::Recorded());
    EXPECT_LE(Peak(heard), 0.98f);
    EXPECT_GT(Peak(heard), 0.9f);
    EXPECT_LT(Corner(heard), 0.1f);
}

TEST_F(SoundTest, NothingClicks)
{
    const float own = Corner(Tone("Tone", 0.1f, 300).Samples());
    // Each deed meets a sounding 300 Hz tone. The short tone holds 0.1012 * 300 = 30.36 waves, so
    // it breaks off at about -0.32 and not at zero.
    const struct {
        const char* what;
        std::function<void()> deed;
    } cases[] = {
        { "stop", [&] { sound->Stop(); } },
        { "pause and go on", [&] { sound->Pause(), Pass(0.1f), sound->Resume(); } },
        { "mute", [&] { sound->SetMuted(true); } },
        { "louder", [&] { sound->SetVolume(1.5f); } },
        { "jump", [&] { sound->SetPosition(0.7f); } },
        { "end in the middle of a wave", [&] { sound->Play(Tone("Short", 0.1012f, 300)); } },
    };
    for (const auto& c : cases) {
        // One sound serves all cases, and two of the deeds leave its volume or muting changed.
        sound->SetVolume(1);
        sound->SetMuted(false);
        sound->Play(Tone("Tone", 2, 300));
        Pass(0.1f);
        Mixer::Record();
        Pass(0.1f);
        c.deed();
        Pass(0.3f);
        const std::vector<float> heard = Left(Mixer::Recorded());
        // The 1000 samples left out must end before the deed, which comes 0.1 s into the
        // recording, or a click could be skipped.
        EXPECT_LT(Corner(std::span(heard).subspan(1000)), own + 0.03f) << c.what;
    }
}

TEST_F(SoundTest, EachKindHasItsVolumeAndMusicStepsBackForSpeech)
{
    sound->SetKind(SoundKind::Music);
    sound->Play(Tone("Song", 10));
    const Ref<Sound> voice = object->Add<Sound>();
    voice->SetKind(SoundKind::Voice);
    const auto loudness = [](float seconds) {
        Mixer::Record();
        Pass(seconds);
        const std::vector<float> heard = Left(Mixer::Recorded());
        return Peak(std::span(heard).subspan(heard.size() * 3 / 4));
    };
    const float alone = loudness(1);
    // The word has volume 0: it counts as speech but adds nothing to the measured peak.
    voice->Play(Tone("Word", 2, 440, 0));
    EXPECT_NEAR(loudness(1), alone / 2, 0.01f);
    // The word ends 1 s into this stretch and measuring begins at 3.75 s, so the music has 2.75 s
    // to come back.
    EXPECT_NEAR(loudness(5), alone, 0.01f); // slowly: between two words it stays low
    Mixer::SetVolume(SoundKind::Music, 0.2f);
    EXPECT_NEAR(loudness(1), alone / 5, 0.01f);
    EXPECT_EQ(Mixer::Volume(SoundKind::Voice), 1);
}

TEST_F(SoundTest, PacksAreReadWholeOrAsAStream)
{
    for (const char* file : { "content/sounds/Flip.ogg", "content/music/bgm_kid.ogg" }) {
        const Clip clip = Clip::Open(file);
        ASSERT_TRUE(clip) << file;
        const std::vector<float> whole = clip.Samples();
        ClipReader reader(clip);
        const int channels = clip.Channels();
        // These are frames, not samples. 1497 starts three frames before the end of the stretch
        // read from 1000; the last stretch runs over the end, so after 100 frames it must continue
        // at the clip's beginning.
        for (const int64_t first : { int64_t(0), int64_t(1000), int64_t(1497), clip.Length() - 100 }) { // overlapping
            const float* part = reader.Read(first, 500, true);
            for (int i = 0; i < 500; i += 7)
                ASSERT_NEAR(part[i * channels], whole[size_t((first + i) % clip.Length()) * channels], 0.001f)
                    << file << " " << first << " " << i;
        }
    }
    EXPECT_FALSE(Clip::Open("README.md"));
    EXPECT_FALSE(Clip::Find("Nowhere"));
}

TEST_F(SoundTest, TheMicrophoneHearsWhatAScriptFeeds)
{
    EXPECT_TRUE(Microphone::Devices().empty());
    EXPECT_FALSE(Microphone::Start("", 1));
    Microphone::Feed(Tone("Word", 0.5f, 440, 0.5f, 48000));
    EXPECT_TRUE(Microphone::Start(Microphone::Devices().at(0)));
    Pass(1);
    Microphone::Stop();
    Pass(1);
    const std::vector<float> samples = Microphone::Recording().Samples();
    // The fed half second ends at sample 8000, which makes 16000 a second, so 960000 are a full
    // minute although only 2 s have passed.
    ASSERT_EQ(samples.size(), 960000u);
    EXPECT_NEAR(Peak(std::span(samples).first(100)), 0.5f, 0.01f);
    EXPECT_NEAR(Peak(std::span(samples).subspan(7900, 90)), 0.5f, 0.01f);
    EXPECT_EQ(Peak(std::span(samples).subspan(8001)), 0);
}
