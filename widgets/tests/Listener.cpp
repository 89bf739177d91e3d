/*
 * Checks the click listener and the switch animation of a node, with callbacks that write words
 * into a string. The hook for click sounds is static, so the test that sets it also has to clear
 * it. There is no fixture here: each test removes what it made itself.
 */
#include "stage/Control.h"
#include "stage/Input.h"
#include "stage/Scene.h"
#include "widgets/UISwitchAnimation.h"
#include "widgets/UiEventListener.h"
#include <gmock/gmock.h>

static void Frames(float seconds)
{
    for (int i = 0; i < int(std::lround(seconds * 60)); ++i)
        Scene::Frame(1 / 60.0);
}

// FIELDS makes the member known by name, which is how the error for an empty reference can say
// where it lies.
struct Door : Component {
    FIELDS(bell)
    Ref<Object> bell;
};
COMPONENT(Door, Component)

TEST(UiEventListener, TellsWhichFieldIsEmpty)
{
    const Ref<Door> door = Object::New("Door", Scene::Root())->Add<Door>();
    // The empty reference is a member of a component, so the message can name the field and its
    // owner. A bare nullptr, below, gives an empty listener and no error.
    EXPECT_THAT([&] { UiEventListener::Get(door->bell, "ButtonClick"); },
        testing::ThrowsMessage<std::logic_error>("bell of Door (Door) is empty"));
    door->object->Destroy();
}

TEST(UiEventListener, HearsTapsAndLongPresses)
{
    const Ref<Object> tile = Object::New("Tile", Scene::Root());
    tile->Add<Picture>();
    // Get adds the listener at the first call and returns the same one later, so callbacks of
    // several callers gather in one place.
    const Ref<UiEventListener> listener = UiEventListener::Get(tile, "ButtonClick");
    EXPECT_EQ(UiEventListener::Get(tile), listener);
    EXPECT_FALSE(UiEventListener::Get(nullptr));
    std::string told;
    // Holds a reference to the local string, so it must not outlive this test; it is cleared
    // before the end.
    UiEventListener::playClick = [&](std::string_view sound) { told += std::string(sound) + " "; };
    listener->onClick.Add(&*tile, [&](Ref<Object>) { told += "click "; });
    listener->onLongPress.Add(&*tile, [&](Ref<Object>) { told += "long "; });

    const auto press = [&](float seconds) {
        Input::Finger(0, Input::Phase::Down, {});
        Frames(seconds);
        Input::Finger(0, Input::Phase::Up, {});
        Frames(0.1f);
        return std::exchange(told, {});
    };
    EXPECT_EQ(press(0.1f), "ButtonClick click ");
    // A long press does not swallow the click here: on release the sound and the click still
    // follow.
    EXPECT_EQ(press(2), "long ButtonClick click ");
    // A disabled Button on the same object silences both the sound and the callbacks.
    tile->Add<Button>()->SetEnabled(false);
    EXPECT_EQ(press(0.1f), "");
    UiEventListener::playClick = nullptr;
    Scene::EndRun();
}

TEST(UISwitchAnimation, ComesGoesAndCallsBack)
{
    const Ref<Object> node = Object::New("Node", Scene::Root());
    const Ref<UISwitchAnimation> animation = node->Add<UISwitchAnimation>();
    std::string told;
    // No exit animation has been chosen yet, so there is nothing to wait for: the callback runs
    // within the call.
    EXPECT_TRUE(animation->PlayExitAnimation([&] { told += "at once "; }));
    animation->enterAnimationType = NodeSwitchAnimationType::MoveFromRight;
    animation->enterAnimationTime = 0.4f;
    EXPECT_TRUE(animation->PlayEnterAnimation([&] { told += "there "; }));
    // The node stands at its starting place as soon as the call returns, before any frame, so it
    // is not seen at its goal first.
    EXPECT_EQ(node->WorldAt(), (Vec3 { 1080, 0 }));
    // While one animation runs another is refused, and its callback is dropped, not kept for
    // later.
    EXPECT_FALSE(animation->PlayExitAnimation([&] { told += "never "; }));
    Frames(0.5f);
    EXPECT_EQ(node->WorldAt(), Vec3());
    EXPECT_EQ(told, "at once there ");

    animation->exitAnimationType = NodeSwitchAnimationType::Zoom;
    animation->PlayExitAnimation([&] { told += "hidden "; });
    node->SetActive(false); // in the middle of it: the next one must play
    node->SetActive(true);
    // Cleared after the switching off and on, yet "hidden" still appears below: the interrupted
    // exit reports later, but ahead of the new animation's end.
    told.clear();
    EXPECT_TRUE(animation->PlayEnterAnimation([&] { told += "back "; }));
    Frames(0.5f);
    EXPECT_EQ(told, "hidden back ");
    Scene::EndRun();
}
