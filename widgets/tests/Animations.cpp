#include "stage/Scene.h"
#include "stage/Template.h"
#include "widgets/CommonAnimation.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/SequenceAnimation.h"
#include <fmt/format.h>
#include <gtest/gtest.h>

struct Animations : testing::Test {
    ~Animations() override { Scene::EndRun(); }

    static void Frames(float seconds)
    {
        for (int i = 0; i < int(std::lround(seconds * 50)); ++i)
            Scene::Frame(0.02);
    }
    void Note(Event<>& event, std::string word)
    {
        event.Add(&*piece, [this, word] { told += word + " "; });
    }
    std::string Told() { return std::exchange(told, {}); }

    Ref<Object> piece = Object::New("Piece", Scene::Root());
    std::string told;
};

struct TwoTracks : Animations {
    TwoTracks()
    {
        animation->point = animation->scale = true;
        animation->pointAnimationList.Add().pointList = { { 0, 0 }, { 100, 0 }, { 100, 300 } };
        animation->pointAnimationList.Add().pointList = { { 0, 0 }, { 0, -50 } };
        animation->scaleAnimationList.Add().scaleList = { { 1, 1, 1 }, { 2, 2, 2 } };
        animation->scaleAnimationList[0].playTime = 0.5f;
        Note(animation->pointAnimationList[0].endAction, "first");
        Note(animation->pointAnimationList[1].endAction, "second");
        Note(animation->scaleAnimationList[0].endAction, "scaled");
        Note(animation->lastEndAction, "all");
    }
    Ref<CommonAnimationNew> animation = piece->Add<CommonAnimationNew>();
};

TEST_F(TwoTracks, PlayOneAfterAnotherAndTellOnce)
{
    animation->PlayAll();
    Frames(0.5f);
    EXPECT_EQ(piece->At(), (Vec2 { 100, 0 }));
    EXPECT_EQ(Told(), "scaled ");
    Frames(0.5f);
    EXPECT_EQ(Told(), "first ");
    EXPECT_TRUE(animation->IsPlaying());
    Frames(1);
    EXPECT_EQ(piece->At(), (Vec2 { 0, -50 }));
    EXPECT_EQ(Told(), "second all ");
    EXPECT_FALSE(animation->IsPlaying());

    animation->isFoward = false; // the last track first
    animation->pointAnimationList[1].foward = false;
    animation->isBackInit = true;
    animation->PlayPoint(-1);
    EXPECT_EQ(piece->At(), (Vec2 { 0, -50 }));
    Frames(2);
    EXPECT_EQ(Told(), "second first all ");
    EXPECT_EQ(piece->At(), (Vec2 { 0, -50 }));
}

// Whatever ended a play, the next one is told to its end.
TEST_F(TwoTracks, EveryWayOutLeavesTheNextPlayRight)
{
    const std::function<void()> ways[] {
        [&] { animation->Stop(); },
        [&] { piece->SetActive(false), piece->SetActive(true); },
        [&] { animation->SetOn(false), animation->SetOn(true); },
        [&] { animation->Pause(), animation->Stop(); },
    };
    for (const auto& end : ways) {
        animation->PlayAll();
        Frames(0.3f);
        end();
        EXPECT_FALSE(animation->IsPlaying());
        Frames(2);
        EXPECT_EQ(Told(), "");
        animation->PlayScale(0);
        Frames(0.5f);
        EXPECT_EQ(Told(), "scaled all ");
    }
}

TEST_F(TwoTracks, EndActionsMayDoAnything)
{
    const struct {
        std::function<void()> deed;
        std::string_view told;
    } cases[] {
        { [&] { animation->Stop(); }, "first second all " }, // A stop there does not keep back the next track.
        { [&] { animation->pointAnimationList.clear(); }, "first second all " }, // What plays goes on.
        { [&] { piece->SetActive(false); }, "first " },
        { [&] { piece->Destroy(); }, "first " },
    };
    const Ref<Object> listener = Object::New("Listener", Scene::Root());
    for (const auto& [deed, expected] : cases) {
        const Tracks<CommonAnimationPoint> tracks = animation->pointAnimationList;
        tracks.all[0]->endAction.Add(&*listener, deed);
        animation->PlayPoint(-1);
        Frames(2.1f);
        EXPECT_EQ(Told(), expected);
        tracks.all[0]->endAction.RemoveAll(&*listener);
        if (!piece)
            break;
        piece->SetActive(true);
        animation->pointAnimationList = tracks;
    }
}

TEST_F(TwoTracks, GoesOnWhileHiddenWhenAsked)
{
    const Ref<Component> pages = Object::New("Pages", Scene::Root())->Add<Component>();
    TrackPlayer::livesAsLongAsPages = [pages] { return pages; };
    animation->isPlayOnDisable = true;
    animation->isDisappear = true;
    animation->PlayScale(0);
    Frames(0.2f);
    piece->SetActive(false);
    Frames(0.1f);
    piece->SetActive(true);
    piece->SetActive(false);
    Frames(0.1f);
    EXPECT_EQ(Told(), "");
    Frames(0.12f);
    EXPECT_EQ(Told(), "scaled all ");
    EXPECT_FALSE(piece);
}

TEST_F(Animations, OddTracksEndToo)
{
    const Ref<CommonAnimationNew> animation = piece->Add<CommonAnimationNew>();
    animation->alpha = animation->point = true;
    Note(animation->lastEndAction, "all");
    animation->alphaAnimationList.Add().alphaList = { 1, 0 };
    animation->alphaAnimationList[0].playTime = 0;
    animation->PlayAlpha(0);
    EXPECT_TRUE(piece->Find<Group>());
    Frames(0.02f);
    EXPECT_EQ(Told(), "all ");
    EXPECT_FALSE(piece->Find<Group>()); // It came for the fade alone.

    animation->pointAnimationList.Add().pointList = { { 7, 7 } };
    animation->PlayPoint(0);
    Frames(0.02f);
    EXPECT_EQ(piece->At(), (Vec2 { 7, 7 }));
    EXPECT_EQ(Told(), "all ");

    animation->pointAnimationList[0].pointList = { { 0, 0 }, { 9, 9 } };
    animation->pointAnimationList[0].delayTime = 0.5f;
    animation->PlayPoint(0);
    Clock::scale = 0; // The delay is real time, the way is the game's.
    Frames(1);
    EXPECT_EQ(piece->At(), Vec2());
    Clock::scale = 1;
    Frames(1);
    EXPECT_EQ(piece->At(), (Vec2 { 9, 9 }));

    const Ref<Object> copy = piece->Copy(Scene::Root()); // It has tracks of its own.
    copy->Find<CommonAnimationNew>()->pointAnimationList[0].pointList.clear();
    EXPECT_EQ(animation->pointAnimationList[0].pointList.size(), 2);
}

TEST_F(Animations, AFadeThatIsCutShortLeavesNothingBehind)
{
    const Ref<CommonAnimationNew> tracks = piece->Add<CommonAnimationNew>();
    tracks->alpha = true;
    tracks->alphaAnimationList.Add().alphaList = { 1, 0 };
    const Ref<CommonAnimation> simple = piece->Add<CommonAnimation>();
    simple->alpha = true;
    simple->alphaList = { 1, 0 };
    const std::function<void()> plays[] { [&] { tracks->PlayAll(); }, [&] { simple->Play(); } };
    for (const auto& play : plays) {
        for (int i = 0; i < 2; ++i) {
            play();
            Frames(0.5f);
            EXPECT_NEAR(piece->Find<Group>()->Opacity(), 0.5f, 0.03f);
            piece->SetActive(false);
            piece->SetActive(true);
            EXPECT_FALSE(piece->Find<Group>());
        }
    }
    tracks->PlayAll();
    tracks->PlayAll(); // pressed twice
    Frames(0.5f);
    tracks->Stop();
    EXPECT_FALSE(piece->Find<Group>());
}

TEST_F(Animations, PropertiesPlayTogether)
{
    const Ref<CommonAnimation> animation = piece->Add<CommonAnimation>();
    animation->point = animation->scale = animation->angle = true;
    animation->pointList = { { 5, 5 }, { 5, 5 } }; // no way to go: it is left out
    animation->scaleList = { { 1, 1, 1 }, { 2, 2, 2 } };
    animation->angleList = { { 0, 0, 0 }, { 0, 0, 90 }, { 0, 0, 30 } };
    animation->scaleTime = 0.2f;
    Note(animation->pointEndAction, "point");
    Note(animation->scaleEndAction, "scale");
    Note(animation->angleEndAction, "angle");
    Note(animation->lastEndAction, "all");
    animation->Play();
    Frames(0.5f);
    EXPECT_FLOAT_EQ(piece->Angles().z, 90);
    Frames(0.5f);
    EXPECT_EQ(Told(), "scale angle all ");
    EXPECT_EQ(piece->At(), Vec2());

    animation->Play(); // Played again, it is told once.
    Frames(0.1f);
    animation->Play();
    Frames(1);
    EXPECT_EQ(Told(), "scale angle all ");

    animation->Play();
    Frames(0.1f);
    animation->Stop(); // all of it, back to where it began
    Frames(1);
    EXPECT_EQ(piece->Scale(), (Vec3 { 1, 1, 1 }));
    EXPECT_EQ(piece->Angles(), Vec3());
    EXPECT_EQ(Told(), "");

    piece->SetAngle(45); // is not played, and left alone
    animation->PlayScale();
    animation->Stop();
    EXPECT_FLOAT_EQ(piece->Angles().z, 45);

    animation->isLoop = animation->isPingPong = true;
    animation->PlayScale();
    Frames(0.2f);
    EXPECT_EQ(piece->Scale().x, 2);
    Frames(0.1f);
    EXPECT_FLOAT_EQ(piece->Scale().x, 1.5f);
    EXPECT_EQ(Told(), "");
}

struct Sprites : Animations {
    Sprites()
    {
        piece->Add<Picture>();
        animation->SpriteFrames.resize(3);
        for (int i = 0; i < 3; ++i)
            animation->AddActionAtFrame(i, &*piece, [this, i] { told += fmt::format("{} ", i); });
    }
    void End()
    {
        animation->onPlayEndCall.Add(&*piece, [this] { told += "end "; });
    }
    Ref<SequenceAnimation> animation = piece->Add<SequenceAnimation>();
};

TEST_F(Sprites, PlayOnceAndAgain)
{
    for (int i = 0; i < 2; ++i) {
        End();
        animation->Rewind();
        Frames(0.78f);
        EXPECT_EQ(Told(), "0 1 2 ");
        Frames(1);
        EXPECT_EQ(Told(), "end ");
    }
    animation->isAutoDisable = animation->AutoPlay = true;
    animation->Play(true);
    Frames(0.3f);
    animation->Play(true); // Two plays do not make it quicker.
    Frames(0.3f);
    EXPECT_EQ(Told(), "0 0 ");
    Frames(0.6f);
    EXPECT_FALSE(piece->IsActive());
    Told();
    piece->SetActive(true);
    Frames(0.7f);
    EXPECT_EQ(Told(), "0 1 2 ");
}

TEST_F(Sprites, TurnAtTheEndsForSomeTime)
{
    animation->Loop = animation->PingPong = true;
    animation->Play(2.5f, false);
    Frames(2.45f);
    EXPECT_EQ(Told(), "0 1 2 2 1 0 0 1 2 ");
    Frames(1);
    EXPECT_EQ(Told(), "");
    animation->Continue();
    Frames(0.3f);
    EXPECT_NE(Told(), "");
}
