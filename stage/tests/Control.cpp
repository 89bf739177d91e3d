#include "stage/Control.h"
#include "stage/Input.h"
#include "stage/Scene.h"
#include "stage/Template.h"
#include <gtest/gtest.h>

using enum Input::Phase;

struct ControlTest : testing::Test {
    ~ControlTest() { Scene::EndRun(); }
    Ref<Object> Make(std::string_view text)
    {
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
        Input::Finger(0, phase, {});
        Frames(10);
    }
};

TEST_F(ControlTest, SpringsBackHoweverItIsLeft)
{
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
        piece->SetActive(true);
        piece->Find<Button>()->SetEnabled(true);
        Tell(Up);
    }
    ScaleTo(piece, 1, 0.45f).From(0.5f).With(Ease::Pop); // Children tap what still pops in.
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
        return std::exchange(clicks, 0);
    };
    EXPECT_EQ(tap(), 1);
    button->SetEnabled(false);
    EXPECT_EQ(tap(), 0);
    button->SetEnabled(true);
    button->SetOn(false);
    EXPECT_EQ(tap(), 0);
}
