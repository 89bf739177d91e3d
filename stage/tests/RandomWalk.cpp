/*
 * Feeds random finger, key and focus events to randomly chosen screens whose handlers change the
 * scene while an event is still being delivered, then checks that nothing stays pressed, dragged
 * or moving and that no exception was logged. Open builds a sheet and hangs Meddle on its events;
 * Fingers supplies the input that sets them off. Each walk runs 200 steps, lets go, gives the
 * scene time to settle and ends the run. The seed is the walk's number, so a failing walk can be
 * repeated.
 */
#include "stage/Area.h"
#include "stage/Input.h"
#include "stage/InputField.h"
#include "stage/Layout.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "stage/ScrollView.h"
#include "stage/Template.h"
#include "stage/Toggle.h"
#include <cstdlib>
#include <gtest/gtest.h>

// Children do everything at once, and screens open, close and rearrange themselves under their fingers.
namespace {

constexpr const char* sheets[] = {
    "Sheet size=900,900 Picture Column spacing=10 widths=share padding=20\n"
    "  Word size=100,90 Label size=40 text=tap\n"
    "  Row size=100,200 Row spacing=10\n"
    "    One size=200,200 Picture Button sinks=4 Area\n"
    "    Two size=200,200 Picture Button Area isRound=yes\n"
    "  Field size=300,90 Picture InputField\n",
    "Sheet size=700,800 Picture ScrollView content=List goesAcross=no\n"
    "  List size=700,2000 anchor=0.5,1 pivot=0.5,1 Picture Grid cell=200,200 spacing=20,20 ContentFitter height=yes\n"
    "    Strip size=200,200 Picture ScrollView content=List/Strip/Ribbon goesUpright=no\n"
    "      Ribbon size=900,200 Picture Button\n"
    "    One size=200,200 Picture Button\n"
    "    Two size=200,200 Picture Button\n"
    "    Three size=200,200 Picture Button\n",
    "Sheet size=600,400 Picture ToggleGroup Row widths=share heights=share\n"
    "  One Picture Toggle group=. isSet=yes\n"
    "  Two Picture Toggle group=.\n"
    "  Three Picture Toggle group=. AspectFitter\n",
};

struct RandomWalk : testing::Test {
    ~RandomWalk() { Scene::EndRun(); }

    // A point on the 1080 by 1920 screen, whose origin is its middle.
    static Vec2 Anywhere() { return { Random::Between(-540.f, 540.f), Random::Between(-960.f, 960.f) }; }

    static void Open()
    {
        const Ref<Object> sheet = Template::Read(
            sheets[Random::Below(std::size(sheets))], "sheet", [](const std::string& mistake) { FAIL() << mistake; });
        sheet->SetParent(Scene::Root());
        sheet->SetAt(Anywhere() * 0.3f);
        // About one sheet in five is turned 180 degrees about the upright axis, and the tilt goes
        // up to 20 either way, so touches also meet reversed and slanted planes.
        sheet->SetAngles({ 0, Random::Chance(0.2f) ? 180.f : 0.f, Random::Between(-20.f, 20.f) });
        // WithHidden takes in objects that are switched off, since Meddle can switch them on
        // later.
        for (const Ref<Button>& button : sheet->FindAllBelow<Button>(Object::WithHidden))
            button->onClick.Add(&*button, [] { Meddle(); });
        for (const Ref<Toggle>& toggle : sheet->FindAllBelow<Toggle>(Object::WithHidden))
            toggle->onChange.Add(&*toggle, [](bool) { Meddle(); });
        for (const Ref<Area>& area : sheet->FindAllBelow<Area>(Object::WithHidden))
            area->onBegin.Add(&*area, [](Ref<Area>) { Meddle(); });
        for (const Ref<Picture>& picture : sheet->FindAllBelow<Picture>(Object::WithHidden))
            if (Random::Chance(0.3f)) {
                // About three pictures in ten get a Touch, and each of its seven events a handler
                // with a chance of one in five.
                const Ref<Touch> touch = Touch::On(picture->object);
                for (Event<const TouchEvent&>* event : { &touch->onEnter, &touch->onExit, &touch->onPress,
                         &touch->onRelease, &touch->onDrag, &touch->onDragEnd, &touch->onDrop })
                    if (Random::Chance(0.2f))
                        event->Add(&*touch, [](const TouchEvent&) { Meddle(); });
            }
    }

    // Walks down from the root, stopping at each level below it with a chance of 0.3. The root
    // itself is passed whenever it has children, so getting the root back means that the scene is
    // empty.
    static Ref<Object> Any()
    {
        Ref<Object> object = Scene::Root();
        while (object->ChildCount() && (object == Scene::Root() || Random::Chance(0.7f)))
            object = &object->ChildAt(Random::Below(object->ChildCount()));
        return object;
    }

    // What handlers do, in the middle of the event
    static void Meddle()
    {
        const Ref<Object> one = Any(), other = Any();
        const bool isRoot = one == Scene::Root();
        switch (isRoot ? 0 : Random::Below(9)) {
        case 0:
            // Cases 0 and 8 add a sheet only while the root has fewer than six children, which
            // keeps the scene from growing without end.
            return Scene::Root()->ChildCount() < 6 ? Open() : void();
        case 1:
            return one->Destroy();
        case 2:
            return one->SetActive(!one->IsActive());
        case 3:
            if (const Ref<Component> component = one->Find<Component>())
                component->SetOn(!component->IsOn());
            return;
        case 4:
            // An object must not go below itself, so the move is dropped if one is other or stands
            // above it.
            for (Ref<Object> above = other; above; above = above->Parent())
                if (above == one)
                    return;
            return one->SetParent(other, true);
        case 5:
            return one->SetIndex(Random::Below(4));
        case 6:
            return Layout::Now();
        case 7:
            if (const Ref<Toggle> toggle = one->Find<Toggle>())
                toggle->Set(!toggle->IsSet());
            return;
        case 8:
            if (Scene::Root()->ChildCount() < 6)
                one->Copy(Scene::Root());
        }
    }

    // No record is kept of which fingers are down, so a Move or Up without a Down and a second
    // Down can both occur. Of ten draws, Down gets two, Move three, and the rest one each.
    static void Fingers()
    {
        const int finger = Random::Below(4);
        const Vec2 at = Anywhere();
        switch (Random::Below(10)) {
        case 0:
            return Input::CancelFingers();
        case 1:
            return Scene::onFocus(Random::Chance(0.5f));
        case 2:
            Input::Key("Escape", true);
            Input::Key("Escape", false);
            return;
        case 3: // several taps between two frames
            for (int i = 0; i < 3; ++i)
                for (const Input::Phase phase : { Input::Phase::Down, Input::Phase::Up })
                    Input::Finger(finger, phase, at);
            return;
        case 4:
        case 5:
            return Input::Finger(finger, Input::Phase::Down, at);
        case 6:
            return Input::Finger(finger, Input::Phase::Up, at);
        default:
            return Input::Finger(finger, Input::Phase::Move, at);
        }
    }

    static void ExpectAllAtRest()
    {
        EXPECT_TRUE(Input::Fingers().empty());
        for (const Ref<Control>& control : Scene::Root()->FindAllBelow<Control>())
            EXPECT_FALSE(control->IsPressed()) << control->object->Path();
        for (const Ref<ScrollView>& view : Scene::Root()->FindAllBelow<ScrollView>()) {
            EXPECT_FALSE(view->IsDragged()) << view->object->Path();
            EXPECT_EQ(view->Velocity(), Vec2()) << view->object->Path();
        }
        // What a callback throws can end up in the log without ending the frame, so the log has to
        // be searched.
        for (const auto& [kind, text] : LogLines())
            EXPECT_NE(kind, LogKind::Exception) << text;
    }
};

TEST_F(RandomWalk, NothingIsLeftBehind)
{
    const int walks = std::getenv("LONG") ? 300 : 10;
    for (int walk = 0; walk < walks && !HasFailure(); ++walk) {
        SCOPED_TRACE(walk);
        Random::Seed(uint64_t(walk));
        Input::onKey.Add(&*Scene::Root(), [](std::string_view) { // The back key closes what lies on top.
            if (const int count = Scene::Root()->ChildCount())
                Scene::Root()->ChildAt(count - 1).Destroy();
        });
        for (int step = 0; step < 200; ++step) {
            if (!Scene::Root()->ChildCount())
                Open();
            // Counts down to 0 inclusive, so one to four inputs precede each frame.
            for (int i = Random::Below(4); i >= 0; --i)
                Fingers();
            Scene::Frame(Random::Between(0.004f, 0.06f));
        }
        // Held fingers would keep controls pressed, so they go first; 600 frames of 0.02 then
        // leave 12 seconds for glides to end.
        Input::CancelFingers();
        for (int i = 0; i < 600; ++i)
            Scene::Frame(0.02);
        ExpectAllAtRest();
        Scene::EndRun();
    }
}

}
