/*
 * Checks widgets that move or build things over time, by stepping the scene at 60 frames a second
 * and reading scale, place and visibility. Several tests break an effect off halfway by switching
 * its object off and on, and expect the resting state at once. Others check calculated results:
 * the room below a notch, the days of a month and the smooth run of a ring.
 */
#include "stage/Input.h"
#include "widgets/ClickAnimation.h"
#include "widgets/DataContral.h"
#include "widgets/NuviAnim.h"
#include "widgets/RingLoading.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/tests/Made.h"
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <numbers>

struct Effects : testing::Test {
    ~Effects() override { Scene::EndRun(); }

    static void Frames(float seconds)
    {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i)
            Scene::Frame(1 / 60.0);
    }
};

TEST_F(Effects, BarsStayBelowANotch)
{
    // The inset turns from 0 to 60 only after frame 5, so a widget that reads it once at the start
    // would stay where it is.
    SafeAreaMoveDown::topInset = [] { return Clock::frame > 5 ? 60.f : 0.f; }; // known only after some frames
    const Ref<Object> bar = Object::New("Bar", Scene::Root()), panel = Object::New("Panel", Scene::Root()),
                      low = Object::New("Low", Scene::Root());
    panel->Stretch();
    // The second argument is the room already kept free, and only the rest is added: 60 - 20 = 40
    // downwards. A stretched panel gives way with its top edge alone, and its bottom stays at 0.
    // With 65 nothing is missing, so the object does not move, not even upwards.
    SafeAreaMoveDown::MoveDownUI({ bar, panel }, 20);
    SafeAreaMoveDown::MoveDownUI({ low }, 65); // keeps free enough by itself
    Frames(1);
    EXPECT_EQ(bar->At().y, -40);
    EXPECT_EQ(panel->EdgeMax().y, -40);
    EXPECT_EQ(panel->EdgeMin().y, 0);
    EXPECT_EQ(low->At().y, 0);
    // The hook is static and outlives the scene, so it must be taken back before other tests run.
    SafeAreaMoveDown::topInset = nullptr;
}

TEST_F(Effects, PressedThingsComeBackToTheirSize)
{
    const Ref<Object> tile = Make("Tile Picture ClickAnimation isGradient=yes");
    Frames(0.05f);
    const auto finger = [](Input::Phase phase, int frames) {
        Input::Finger(0, phase, {});
        // Dividing by 60 here cancels the factor in Frames, so exactly this many frames pass.
        Frames(float(frames) / 60);
    };
    finger(Input::Phase::Down, 7);
    EXPECT_FLOAT_EQ(tile->Scale().x, 0.9f);
    finger(Input::Phase::Up, 7);
    EXPECT_FLOAT_EQ(tile->Scale().x, 1);
    // Three frames are too few to reach 0.9, so the object is switched off while still shrinking
    // and must not keep a size in between.
    finger(Input::Phase::Down, 3);
    tile->SetActive(false);
    tile->SetActive(true);
    EXPECT_FLOAT_EQ(tile->Scale().x, 1);
}

// Follows both ends of the arc for four seconds and allows them only small steps between frames. A
// jump would show where the ring changes from growing to shrinking.
TEST_F(Effects, RingShrinksFromWhereItBegan)
{
    const Ref<Object> ring = Make("Ring RingLoading loadingIcon=Arc\n  Arc Picture fill=Clockwise");
    const Ref<Picture> arc = ring->FindBelow<Picture>();
    // Angles run clockwise from the top, hence sine for x and cosine for y: with a quarter filled,
    // end(1) is (1, 0), on the right, before the ring's own turn is added.
    const auto end = [&](float part) { // 0: where the arc begins, 1: where it ends
        const float angle = part * arc->Filled() * 2 * std::numbers::pi_v<float>;
        return arc->object->World().Turn({ std::sin(angle), std::cos(angle), 0 });
    };
    float most = 0;
    for (Vec3 first = end(0), last = end(1); Clock::now < 4;) {
        Scene::Frame(1 / 60.0);
        const Vec3 nextFirst = end(0), nextLast = end(1); // They change their parts where it begins to shrink or grow.
        // The two ends may swap roles in a frame, so both pairings are measured and the shorter
        // one counts.
        EXPECT_LT(std::min((nextFirst - first).Length() + (nextLast - last).Length(),
                      (nextFirst - last).Length() + (nextLast - first).Length()),
            0.3f);
        first = nextFirst;
        last = nextLast;
        most = std::max(most, arc->Filled());
    }
    EXPECT_EQ(most, 0.75f);
}

TEST_F(Effects, DateWheelKnowsTheDays)
{
    // A century is a leap year only if 400 divides it: 1900 has 28 days in February, 2000 has 29.
    // Month 0 is no month and gets 30.
    const struct {
        int year, month, days;
    } cases[] { { 1900, 2, 28 }, { 2000, 2, 29 }, { 2024, 2, 29 }, { 2024, 4, 30 }, { 2023, 12, 31 }, { 2023, 0, 30 } };
    for (const auto& [year, month, days] : cases)
        EXPECT_EQ(DataContral::UpdateDay(year, month), days);

    const Ref<DataContral> day =
        Make("Day DataContral _itemtype=_day conentRect=List\n  List\n    Text Label")->Find<DataContral>();
    day->InitItemWithType();
    const auto shown = [&] {
        return std::ranges::count_if(day->textList, [](const Ref<Label>& text) { return text->object->IsActive(); });
    };
    // The order goes up once and then down, so entries must be both shown again and hidden.
    for (const int days : { 28, 31, 30, 29 }) {
        day->ShowDayItem(days);
        EXPECT_EQ(shown(), days);
    }
}

TEST_F(Effects, MascotComesToRest)
{
    const Ref<NuviAnim> mascot = Make("Face NuviAnim eyeImg=Eyes mouthImg=Mouth audioAnimContent=Bars\n"
                                      "  Eyes Picture\n  Mouth Picture\n  Bars\n    One\n    Two")
                                     ->Find<NuviAnim>();
    const Ref<Object> face = mascot->object;
    // Two ways to end the animation: let it run out, or switch the face off in the middle. The
    // second round also shows that it can be played again after the first.
    const std::function<void()> ends[] { [] { Frames(8); }, [&] { face->SetActive(false), face->SetActive(true); } };
    for (const auto& end : ends) {
        mascot->PlayAnim();
        Frames(0.1f);
        end();
        EXPECT_EQ(face->Child("Mouth")->Scale().y, 1);
        EXPECT_EQ(face->Child("Eyes")->Scale().y, 1);
        EXPECT_TRUE(face->Child("Bars/One")->IsActive() && face->Child("Bars/Two")->IsActive());
    }
}
