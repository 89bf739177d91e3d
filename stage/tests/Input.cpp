#include "stage/Input.h"
#include "stage/Picture.h"
#include "stage/Scene.h"
#include "stage/ScrollView.h"
#include "stage/sdl/Tilt.h"
#include <gtest/gtest.h>

using enum Input::Phase;

struct InputTest : testing::Test {
    ~InputTest() { Scene::EndRun(); }

    Ref<Object> Area(const char* name, Vec2 at, Vec2 size, Ref<Object> parent = Scene::Root())
    {
        const Ref<Object> object = Object::New(name, parent);
        object->SetAt(at);
        object->SetSize(size);
        object->Add<Picture>();
        return object;
    }
    // Writes down what an object is told: the name's first letter, then the event.
    void Listen(Ref<Object> object, std::string_view kinds = "epdrc")
    {
        const Ref<Touch> touch = Touch::On(object);
        const auto note = [&, this](Event<const TouchEvent&>& event, const char* word) {
            event.Add(&*touch,
                [this, word, name = object->name.substr(0, 1)](const TouchEvent&) { told += name + word + " "; });
        };
        if (kinds.find('e') != kinds.npos) {
            note(touch->onEnter, "enter");
            note(touch->onExit, "exit");
        }
        if (kinds.find('p') != kinds.npos)
            note(touch->onPress, "press");
        if (kinds.find('r') != kinds.npos)
            note(touch->onRelease, "release");
        if (kinds.find('c') != kinds.npos)
            note(touch->onClick, "click");
        if (kinds.find('d') != kinds.npos) {
            note(touch->onDragStart, "start");
            note(touch->onDragEnd, "end");
        }
        if (kinds.find('o') != kinds.npos)
            note(touch->onDrop, "drop");
    }
    std::string Frame()
    {
        Scene::Frame(1 / 60.0);
        return std::exchange(told, {});
    }
    std::string told;
};

TEST_F(InputTest, EventsComeInOrder)
{
    Listen(Area("Card", { 0, 0 }, { 200, 200 }));
    Listen(Area("Slot", { 0, 400 }, { 200, 200 }), "eo");

    Input::Finger(0, Down, { 0, 0 });
    EXPECT_EQ(Frame(), "Center Cpress ");
    Input::Finger(0, Move, { 0, 5 }); // trembles
    Input::Finger(0, Up, { 0, 5 });
    EXPECT_EQ(Frame(), "Crelease Cclick Cexit ");

    Input::Finger(0, Down, { 0, 0 });
    Input::Finger(0, Move, { 0, 400 }); // one leap, felt all the way
    Input::Finger(0, Up, { 0, 400 });
    EXPECT_EQ(Frame(), "Center Cpress Cstart Cexit Senter Crelease Sdrop Cend Sexit ");
}

TEST_F(InputTest, EveryTapBetweenTwoFramesArrives)
{
    const Ref<Object> card = Area("Card", { 0, 0 }, { 200, 200 });
    Listen(card, "c");
    for (int i = 0; i < 3; ++i) {
        Input::Finger(0, Down, { 0, 0 });
        Input::Finger(0, Up, { 0, 0 });
    }
    EXPECT_EQ(Frame(), "Cclick Cclick Cclick ");
    ASSERT_EQ(Input::Fingers().size(), 1); // still there in the frame in which it was lifted
    EXPECT_TRUE(Input::Fingers()[0].isNew && Input::Fingers()[0].isLifted);
    Frame();
    EXPECT_TRUE(Input::Fingers().empty());
}

TEST_F(InputTest, AButtonInAListLeavesTheDragToTheList)
{
    const Ref<Object> list = Area("List", { 0, 0 }, { 500, 500 });
    Listen(list, "d");
    Listen(Area("Button", { 0, 0 }, { 200, 200 }, list), "prc");
    Input::Finger(0, Down, { 0, 0 });
    Input::Finger(0, Move, { 0, 50 });
    Input::Finger(0, Up, { 0, 50 });
    EXPECT_EQ(Frame(), "Bpress Brelease Lstart Lend ");
}

struct ListTest : InputTest {
    ListTest()
    {
        view->Add<ScrollView>()->content = list;
        view->Find<ScrollView>()->goesAcross = false;
        Listen(Area("Button", { 0, 0 }, { 200, 200 }, list), "prc");
    }
    std::string Touched(Vec2 from, Vec2 way)
    {
        Input::Finger(0, Down, from);
        Input::Finger(0, Move, from + way);
        Input::Finger(0, Up, from + way);
        return Frame();
    }
    const Ref<Object> view = Area("View", { 0, 0 }, { 600, 600 }), list = Area("List", { 0, 0 }, { 600, 3000 }, view);
};

TEST_F(ListTest, ASlipOnAButtonIsATap)
{
    const struct {
        Vec2 from, way;
        const char* told;
        bool scrolls;
    } cases[] = {
        { { 0, 0 }, { 40, 55 }, "Bpress Brelease Bclick ", false },
        { { 0, 0 }, { 90, 10 }, "Bpress Brelease Bclick ", false }, // The list does not go there.
        { { 90, 0 }, { 40, 0 }, "Bpress Brelease Bclick ", false }, // slips off the edge
        { { 90, 0 }, { 80, 0 }, "Bpress Brelease ", false },        // taken back
        { { 0, 0 }, { 0, 90 }, "Bpress Brelease ", true }, { { 200, 0 }, { 0, 20 }, "", true }, // beside the button
    };
    for (const auto& [from, way, expected, scrolls] : cases) {
        list->SetAt({});
        EXPECT_EQ(Touched(from, way), expected) << way.x << ", " << way.y;
        EXPECT_EQ(list->At() != Vec2(), scrolls) << way.x << ", " << way.y;
        view->Find<ScrollView>()->Stop();
    }
}

TEST_F(ListTest, TheTapThatStopsAFlungListOnlyStopsIt)
{
    view->Find<ScrollView>()->SetVelocity({ 0, 1000 });
    Frame();
    EXPECT_EQ(Touched({ 0, 0 }, {}), "");
    const Vec2 at = list->At();
    EXPECT_EQ(Touched({ 0, 0 }, {}), "Bpress Brelease Bclick ");
    EXPECT_EQ(list->At(), at);
}

TEST_F(ListTest, AWheelMovesTheListBelowThePointerOrTheOnlyOneThere)
{
    const auto moved = [this](Vec2 pointer) {
        list->SetAt({});
        ScrollView::Roll(pointer, -1);
        return list->At().y > 0;
    };
    const Vec2 beside { 400, 0 };
    EXPECT_TRUE(moved({}) && moved(beside));
    Area("Veil", {}, { 1000, 1000 });
    EXPECT_FALSE(moved({}) || moved(beside));
}

TEST_F(InputTest, TheSecondOfTwoPressesMeansTheSameThing)
{
    const Ref<Object> door = Area("Door", { 0, 0 }, { 300, 300 });
    Listen(door, "c");
    const auto tap = [this] {
        Input::Finger(0, Down, { 0, 0 });
        Input::Finger(0, Up, { 0, 0 });
        return Frame() + Frame() + Frame();
    };
    EXPECT_EQ(tap() + tap(), "Dclick Dclick ");
    Touch::On(door)->onClick.Add(&*door, [&](const TouchEvent&) { Listen(Area("Room", {}, { 300, 300 }), "prc"); });
    EXPECT_EQ(tap() + tap(), "Dclick "); // The room has only just come.
    Scene::Frame(0.4);
    EXPECT_EQ(tap(), "Rpress Rrelease Rclick ");
}

TEST_F(InputTest, WhoHammersDoesNotPressWhatTheFirstTapUncovered)
{
    Listen(Area("Below", { 0, 0 }, { 300, 300 }), "c");
    const Ref<Object> lid = Area("Lid", { 0, 0 }, { 300, 300 });
    Touch::On(lid)->onClick.Add(&*lid, [lid](const TouchEvent&) { lid->SetActive(false); });
    std::string clicks;
    const auto tap = [&] {
        Input::Finger(0, Down, { 0, 0 });
        Input::Finger(0, Up, { 0, 0 });
        clicks += Frame();
        Scene::Frame(0.2);
    };
    for (int i = 0; i < 6; ++i)
        tap();
    EXPECT_EQ(clicks, "");
    Scene::Frame(0.2);
    tap();
    EXPECT_EQ(clicks, "Bclick ");
}

TEST_F(InputTest, WhatLiesOnTopTakesTheTap)
{
    const Ref<Object> below = Area("Below", { 0, 0 }, { 400, 400 }), above = Area("Above", { 0, 0 }, { 400, 40 });
    Listen(below, "c");
    Listen(above, "c");
    const auto tap = [this](Vec2 at) {
        Input::Finger(0, Down, at);
        Input::Finger(0, Up, at);
        return Frame();
    };
    EXPECT_EQ(tap({ 150, 0 }), "Aclick ");
    above->SetAngles({ 0, 180, 90 }); // seen from behind, upright now
    EXPECT_EQ(tap({ 150, 0 }), "Bclick ");
    EXPECT_EQ(tap({ 0, 150 }), "Aclick ");
    above->Find<Picture>()->takesTaps = false;
    EXPECT_EQ(tap({ 0, 150 }), "Bclick ");
    below->SetActive(false);
    EXPECT_EQ(tap({ 0, 150 }), "");
}

TEST_F(InputTest, HandlersMayEndWhatTheyAreToldOf)
{
    const Ref<Object> card = Area("Card", { 0, 0 }, { 200, 200 });
    Listen(card);
    Touch::On(card)->onPress.Add(&*card, [card](const TouchEvent&) { card->Destroy(); });
    Input::Finger(0, Down, { 0, 0 });
    Input::Finger(0, Move, { 0, 300 });
    Input::Finger(0, Up, { 0, 300 });
    EXPECT_EQ(Frame(), "Center Cpress ");

    const Ref<Object> other = Area("Other", { 0, 0 }, { 200, 200 });
    Listen(other, "dr");
    Input::Finger(0, Down, { 0, 0 });
    Input::Finger(0, Move, { 0, 30 });
    Frame();
    Input::CancelFingers(); // a call comes in: what was dragged is let go
    EXPECT_EQ(Frame(), "Orelease Oend ");
}

TEST_F(InputTest, AFingerThatJustLandedIsCancelledToo)
{
    Listen(Area("Card", { 0, 0 }, { 200, 200 }), "prc");
    Input::Finger(0, Down, { 0, 0 });
    Input::CancelFingers();
    EXPECT_EQ(Frame(), "Cpress Crelease ");
    Frame();
    EXPECT_TRUE(Input::Fingers().empty());
}

TEST_F(InputTest, ArrowKeysTiltAComputer)
{
    EXPECT_FALSE(Input::HasTilt());
    EXPECT_EQ(Input::Tilted().x, 0);
    Input::Key("Right", true);
    Frame();
    EXPECT_GT(Input::Tilted().x, 0); // A ball rolls to the right.
    Input::Key("Right", false);
    Input::Key("Down", true);
    Frame();
    EXPECT_EQ(Input::Tilted().x, 0);
    EXPECT_LT(Input::Tilted().y, 0);
}

TEST_F(InputTest, ASensorThatStaysSilentIsNone)
{
    Input::ExpectTilt();
    EXPECT_TRUE(Input::HasTilt());
    Input::Tilted(); // It is asked from now on.
    for (int i = 0; i < 300; ++i)
        Frame();
    EXPECT_FALSE(Input::HasTilt());
    Input::Tilt({ 0, -1, 0 }); // A parent has allowed it at last.
    EXPECT_TRUE(Input::HasTilt());
}

TEST(TiltSensor, UpIsUpHoweverTheScreenIsTurned)
{
    constexpr float g = 9.80665f;
    const Vec3 sideUp[] { { 0, g, 0 }, { g, 0, 0 }, { 0, -g, 0 }, { -g, 0, 0 } }; // which side of the device
    for (int turns = 0; turns < 4; ++turns) {
        const Vec3 tilt = TiltSensor::AlongScreen(sideUp[turns], turns);
        EXPECT_NEAR(tilt.x, 0, 0.001) << turns;
        EXPECT_NEAR(tilt.y, -1, 0.001) << turns;
    }
    EXPECT_LT(TiltSensor::AlongScreen({ g / 2, g, 0 }, 0).x, 0) << "its left side is lower: a ball rolls there";
}
