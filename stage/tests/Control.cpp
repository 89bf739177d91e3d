/*
 * Taps buttons and drags a slider with a simulated finger, then checks what they tell and how they
 * look afterwards. Objects are read from template text and hung under the root. Input goes in
 * through Tell or Input::Finger, and frames must run after it before the outcome is looked at,
 * since the controls animate.
 */
#include "stage/Control.h"
#include "stage/Input.h"
#include "stage/Scene.h"
#include "stage/Slider.h"
#include "stage/Template.h"
#include "stage/Tween.h"
#include <gtest/gtest.h>

using enum Input::Phase;

struct ControlTest : testing::Test {
    ~ControlTest() { Scene::EndRun(); }
    Ref<Object> Make(std::string_view text)
    {
        // A mistake in the template fails the test at once instead of leaving a half-built object
        // to puzzle over.
        const Ref<Object> made =
            Template::Read(text, "test", [](const std::string& mistake) { ADD_FAILURE() << mistake; });
        made->SetParent(Scene::Root());
        Frames(1);
        return made;
    }
    static void Frames(int count)
    {
        while (count-- > 0)
            Scene::Frame(1 / 60.0);
    }
    static void Tell(Input::Phase phase)
    {
        // The finger rests on the middle of the canvas, where objects without a place of their own
        // lie; ten frames are a sixth of a second.
        Input::Finger(0, phase, {});
        Frames(10);
    }
};

TEST_F(ControlTest, SpringsBackHoweverItIsLeft)
{
    // Mirrored and half as large, so springing back to a plain 1 would be noticed.
    const Ref<Object> piece = Make("Piece scale=-0.5,0.5 Picture Button");
    const Vec3 normal = piece->Scale();
    const struct {
        const char* what;
        std::function<void()> leave;
    } cases[] = {
        { "lifted", [] { Tell(Up); } },
        { "switched off", [&] { piece->Find<Button>()->SetEnabled(false); } },
        { "hidden", [&] { piece->SetActive(false); } },
        { "the app lost the finger", [] { Input::CancelFingers(); } },
    };
    for (const auto& [what, leave] : cases) {
        Tell(Down);
        EXPECT_NE(piece->Scale(), normal) << what;
        leave();
        Frames(30);
        EXPECT_EQ(piece->Scale(), normal) << what;
        // Puts right whatever the case has changed; in all but the first the finger is also still
        // down and must be lifted.
        piece->SetActive(true);
        piece->Find<Button>()->SetEnabled(true);
        Tell(Up);
    }
    ScaleTo(piece, 1, 0.45f).From(0.5f).With(Ease::Pop); // Children tap what still pops in.
    // Ten frames are 0.17 of the 0.45 seconds, so the tap comes amid the pop. The piece must end
    // at 1, not at the size it had when touched.
    Frames(10);
    Tell(Down);
    Tell(Up);
    Frames(60);
    EXPECT_EQ(piece->Scale(), (Vec3 { 1, 1, 1 }));
}

TEST_F(ControlTest, WhatOthersGiveItStays)
{
    const Ref<Object> tile = Make("Tile Picture Button pressedColor=#808080 offColor=#404040");
    const Color red { 1, 0, 0 };
    tile->Find<Picture>()->SetColor(red);
    Tell(Down);
    EXPECT_NE(tile->Find<Picture>()->color, red);
    const Ref<Object> copy = tile->Copy(Scene::Root()); // flies to its place while the finger still rests
    // The pressed look belongs to the tile alone: its copy gets the colour and size from before
    // the press.
    EXPECT_EQ(copy->Find<Picture>()->color, red);
    EXPECT_EQ(copy->Scale(), (Vec3 { 1, 1, 1 }));
    copy->Destroy();
    Tell(Up);
    EXPECT_EQ(tile->Find<Picture>()->color, red);
}

TEST_F(ControlTest, OnlyOneThatIsOnHearsTaps)
{
    const Ref<Button> button = Make("Piece Picture Button")->Find<Button>();
    int clicks = 0;
    button->onClick.Add(&*button, [&] { ++clicks; });
    const auto tap = [&] {
        Tell(Down);
        Tell(Up);
        // Sets the count back to 0, so that each tap is judged by itself.
        return std::exchange(clicks, 0);
    };
    EXPECT_EQ(tap(), 1);
    button->SetEnabled(false);
    EXPECT_EQ(tap(), 0);
    button->SetEnabled(true);
    button->SetOn(false);
    EXPECT_EQ(tap(), 0);
}

TEST_F(ControlTest, ASliderTellsWhoMovesAndHoldsIt)
{
    const Ref<Slider> slider = Make("Bar size=200,60 Picture Slider handle=Knob most=10\n"
                                    "  Knob size=40,40 Picture takesTaps=no\n")
                                   ->Find<Slider>();
    std::string told;
    int value = 0;
    slider->onChange.Add(&*slider, [&](float now) { value = int(now); });
    slider->onPress.Add(&*slider, [&] { told += " held"; });
    slider->onRelease.Add(&*slider, [&] { told += " free"; });
    const auto touch = [&](Input::Phase phase, float x) {
        Input::Finger(0, phase, { x, 0 });
        Frames(1);
        return std::to_string(value) + std::exchange(told, {});
    };
    const auto knob = [&] { return slider->object->Child("Knob")->LocalAt().x; };

    EXPECT_EQ(touch(Down, 0), "5 held");
    // The bar reaches from -100 to 100 for values 0 to 10, so 400 is held at its end.
    EXPECT_EQ(touch(Move, 400), "10"); // as far as it goes
    EXPECT_EQ(knob(), 100);
    EXPECT_EQ(touch(Up, 400), "10 free");
    // The knob covers 80 to 120. If it jumped to the finger, the value would be 9.25 and show as
    // 9.
    EXPECT_EQ(touch(Down, 85), "10 held"); // beside the knob's middle: it does not jump
    slider->SetEnabled(false);
    // Switching off lets go of the slider, so the move changes nothing.
    EXPECT_EQ(touch(Move, 0), "10 free");
    touch(Up, 0);
    EXPECT_EQ(touch(Down, 0), "10");
    touch(Up, 0);

    slider->SetMost(20); // A film's length is known later than its slider.
    // The value stays 10, which is now half of the way.
    EXPECT_EQ(knob(), 0);
    slider->SetValue(15);
    EXPECT_EQ(value, 15);
    slider->SetMost(5);
    // A value above the new end is brought down to it, and listeners hear of it.
    EXPECT_EQ(value, 5);
}
