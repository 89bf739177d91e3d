/*
 * Moves, turns, scales, fades and tints an object over time and checks where it stands at chosen
 * moments. The fixture holds one piece and a string; Say makes callbacks that append to that
 * string, so its contents tell which endings were reported and in what order. Tests start a tween,
 * let frames pass and compare, and the last one waits for tweens inside a routine.
 */
#include "stage/Tween.h"
#include "stage/Group.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include <gtest/gtest.h>

struct TweenTest : testing::Test {
    ~TweenTest() { Scene::EndRun(); }
    static void Pass(float seconds)
    {
        // Steps of 0.01 s, rounded to a whole number, so 0.19 gives 19 frames and leaves a tween
        // of 0.2 s one frame short.
        for (int i = 0; i < std::lround(seconds * 100); ++i)
            Scene::Frame(0.01);
    }
    float X() { return piece->At().x; }
    Ref<Object> piece = Object::New("Piece", Scene::Root());
    std::string told;
    std::function<void()> Say(std::string what)
    {
        return [this, what] { told += what; };
    }
};

TEST_F(TweenTest, EndsExactlyAndInTimeWhateverTheEasing)
{
    // Counts through the easings by number up to OutCubic; one added after it would not be tried
    // here.
    for (int i = 0; i <= int(Ease::OutCubic); ++i) {
        piece->SetAt({ 0.1f, 0 });
        const Tween move = MoveTo(piece, { 0.7f, 0.3f }, 0.2f).With(Ease(i)).Then(&*piece, Say("."));
        Pass(0.19f);
        EXPECT_FALSE(move.IsDone()) << i;
        EXPECT_NE(piece->At(), (Vec2 { 0.7f, 0.3f })) << i;
        Pass(0.01f);
        EXPECT_TRUE(move.IsDone()) << i;
        // Compared exactly: the end must be the goal itself, not a sum of steps that comes close
        // to it.
        EXPECT_EQ(piece->At(), (Vec2 { 0.7f, 0.3f })) << i;
    }
    EXPECT_EQ(told, std::string(int(Ease::OutCubic) + 1, '.'));
}

TEST_F(TweenTest, EasingsHaveTheirShape)
{
    // The simple ones can be worked out: InQuad at a quarter is 0.25 * 0.25 = 0.0625, OutQuad is 1
    // - 0.75 * 0.75 = 0.4375. Pop is above 1 at the half, as it shoots past its goal before
    // settling.
    const struct {
        Ease ease;
        float quarter, half;
    } cases[] = {
        { Ease::Linear, 0.25f, 0.5f },
        { Ease::InQuad, 0.0625f, 0.25f },
        { Ease::OutQuad, 0.4375f, 0.75f },
        { Ease::InOutCubic, 0.0625f, 0.5f },
        { Ease::InSine, 0.0761f, 0.2929f },
        { Ease::InOut, 0.0708f, 0.5f },
        { Ease::Out, 0.7649f, 0.9614f },
        { Ease::Pop, 0.8163f, 1.0874f },
    };
    for (const auto& c : cases) {
        EXPECT_NEAR(Eased(c.ease, 0.25f), c.quarter, 0.002f) << int(c.ease);
        EXPECT_NEAR(Eased(c.ease, 0.5f), c.half, 0.002f) << int(c.ease);
    }
}

TEST_F(TweenTest, StopStaysAndFinishCompletes)
{
    const Tween first = MoveTo(piece, { 100, 0 }, 1).With(Ease::Linear).Then(&*piece, Say("first"));
    Pass(0.5f);
    first.Stop();
    EXPECT_TRUE(first.IsDone());
    Pass(1);
    EXPECT_NEAR(X(), 50, 0.01f);

    // FinishAll does not wait for the delay of 3 s: the move is at its goal at once and its
    // callback is called.
    MoveTo(piece, { 100, 0 }, 1).After(3).Then(&*piece, Say("second"));
    Sequence(TurnTo(piece, 90, 1), ScaleTo(piece, 2, 1)).Then(&*piece, Say("third"));
    Tween::FinishAll(*piece);
    EXPECT_EQ(X(), 100);
    EXPECT_EQ(piece->Scale(), Vec3(2, 2, 2));
    EXPECT_EQ(told, "second");
}

TEST_F(TweenTest, EndsWithItsObjectOrListenerWithoutACall)
{
    const Ref<Object> other = Object::New("Other", Scene::Root());
    const Tween move = MoveTo(piece, { 100, 0 }, 0.1f).Then(&*other, Say("gone object"));
    // Here the moving object lives on and only the listener is gone, so the move is completed in
    // silence.
    MoveTo(other, { 100, 0 }, 0.1f).Then(&*piece, Say("gone listener"));
    piece->Destroy();
    EXPECT_TRUE(move.IsDone());
    Pass(0.2f);
    EXPECT_EQ(told, "");
    EXPECT_EQ(other->At().x, 100);
}

TEST_F(TweenTest, SequencesCarryOnWithoutLosingTime)
{
    // One round lasts 0.5 s: 0.1 for the first move, 0.2 for the longer of the two that run
    // together, then a delay of 0.1 and a move of 0.1.
    const Tween whole = Sequence(MoveTo(piece, { 100, 0 }, 0.1f).With(Ease::Linear).Then(&*piece, Say("a")),
        Together(MoveTo(piece, { 0, 0 }, 0.1f).With(Ease::Linear), TurnTo(piece, 90, 0.2f)).Then(&*piece, Say("b")),
        MoveTo(piece, { 50, 0 }, 0.1f).After(0.1f).With(Ease::Linear))
                            .Repeat(2)
                            .Then(&*piece, Say("c"));
    Scene::Frame(0); // The frame in which it begins
    for (int round = 0; round < 2; ++round) {
        Pass(0.05f);
        // A round ends at x 50 with the piece turned by 90, so in the second round these values
        // hold only if it starts again from the original place and angle.
        EXPECT_NEAR(X(), 50, 0.01f);
        EXPECT_NEAR(piece->Angles().z, 0, 0.01f);
        Pass(0.1f);
        EXPECT_NEAR(X(), 50, 0.01f);
        Pass(0.3f);
        // At 0.45 s the last move, from 0 to 50, is half done.
        EXPECT_NEAR(X(), 25, 0.01f);
        EXPECT_EQ(piece->Angles().z, 90);
        Pass(0.05f);
    }
    EXPECT_EQ(X(), 50);
    EXPECT_TRUE(whole.IsDone());
    EXPECT_EQ(told, "ababc");
}

TEST_F(TweenTest, SwingsThereAndBack)
{
    const Tween swing =
        Sequence(MoveTo(piece, { 100, 0 }, 0.1f).With(Ease::Linear), MoveTo(piece, { 300, 0 }, 0.1f).With(Ease::Linear))
            .Swing(2);
    Scene::Frame(0);
    // Sixteen looks 0.05 s apart cover 0.8 s: two swings of 0.2 s there and 0.2 s back. On the way
    // back the steps run in reverse order, the faster one first.
    for (const float x : { 50, 100, 200, 300, 200, 100, 50, 0, 50, 100, 200, 300, 200, 100, 50, 0 }) {
        Pass(0.05f);
        EXPECT_NEAR(X(), x, 0.01f);
    }
    EXPECT_TRUE(swing.IsDone());
}

TEST_F(TweenTest, FromShowsAtOnceEvenBeforeTheDelay)
{
    ScaleTo(piece, 1, 0.1f).From(0).After(0.5f);
    EXPECT_EQ(piece->Scale().x, 0);
    Pass(0.5f);
    EXPECT_EQ(piece->Scale().x, 0);
    Pass(0.2f);
    EXPECT_EQ(piece->Scale(), Vec3(1, 1, 1));
}

TEST_F(TweenTest, APathRunsThroughItsPointsAtAnEvenSpeed)
{
    MoveAlong(piece, { { 100, 0 }, { 100, 300 } }, 4).With(Ease::Linear);
    Vec2 before = piece->At();
    float least = HUGE_VALF, most = 0, nearest = HUGE_VALF;
    Scene::Frame(0);
    for (int i = 0; i < 40; ++i) {
        Pass(0.1f);
        const float step = (piece->At() - before).Length();
        before = piece->At();
        least = std::min(least, step);
        most = std::max(most, step);
        nearest = std::min(nearest, (before - Vec2 { 100, 0 }).Length());
    }
    EXPECT_EQ(piece->At(), (Vec2 { 100, 300 }));
    // Places are looked at one step apart, so if the path passes through the point 100,0, the
    // nearest look is at most about half a step away; the 1 is slack.
    EXPECT_LT(nearest, most / 2 + 1);
    EXPECT_LT(most / least, 1.1f);
}

TEST_F(TweenTest, FadesAndTints)
{
    const Ref<Picture> picture = piece->Add<Picture>();
    TintTo(picture, { 1, 0, 0, 0.5f }, 0.1f);
    FadeTo(piece, 0, 0.2f).With(Ease::Linear);
    Pass(0.1f);
    EXPECT_EQ(picture->color, Color(1, 0, 0, 0.5f));
    // The test adds no Group itself, yet one is expected on the piece once FadeTo has been called.
    EXPECT_NEAR(piece->Find<Group>()->Opacity(), 0.5f, 0.01f);
}

TEST_F(TweenTest, RealTimeGoesOnWhileTheGameIsPaused)
{
    const Tween game = MoveTo(piece, { 100, 0 }, 0.1f), real = ScaleTo(piece, 2, 0.1f).InRealTime();
    // Frames go on, but game time stands still, so only the tween in real time can end.
    Clock::scale = 0;
    Pass(0.2f);
    EXPECT_FALSE(game.IsDone());
    EXPECT_TRUE(real.IsDone());
}

struct Walker : Component {
    Routine Walk()
    {
        WAIT(MoveTo(this, { 100, 0 }, 0.1f).With(Ease::In));
        WAIT(MoveTo(this, { 200, 0 }, 0.1f));
        hasArrived = true;
    }
    bool hasArrived = false;
};
COMPONENT(Walker, Component)

TEST_F(TweenTest, CanBeAwaited)
{
    const Ref<Walker> walker = piece->Add<Walker>();
    walker->Start(walker->Walk());
    // The second move is half done here; after 0.25 s both are over, with 0.05 s to spare for
    // going from one wait to the next.
    Pass(0.15f);
    EXPECT_FALSE(walker->hasArrived);
    Pass(0.1f);
    EXPECT_TRUE(walker->hasArrived);
    EXPECT_EQ(X(), 200);
}
