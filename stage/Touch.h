#pragma once
#include "stage/Event.h"
#include "stage/Object.h"

// What a finger does, as its object is told.
struct TouchEvent {
    FIELDS(finger, at, moved, pressedAt, under, hovered, dragged)
    int finger = 0;
    Vec2 at;                          // on the canvas; the same numbers that Input::Fingers() gives now
    Vec2 moved;                       // since the last event of this finger
    Vec2 pressedAt;                   // where it landed
    Ref<Object> under;                // what lies under the finger now, on top
    std::vector<Ref<Object>> hovered; // that, and all above it in the tree
    Ref<Object> dragged;              // while something is dragged
};

// Tells what fingers do on an object:   Touch::On(tile)->onPress.Add<&Board::OnPress>(this);
//
// One finger's events come in this order: enter, press; while it moves exit and enter of what it passes, drag start and
// drag; and when it is lifted release, click, drop, drag end, exit. For each of them the nearest object upward from the
// one under the finger takes it that has a handler for it: a button in a list takes the tap and leaves the drag to the
// list. Release goes to what was pressed, the drags to what was dragged first, wherever the finger is. A begun drag
// cancels the click, a slip does not. Enter and exit reach all of them, and go on under a finger that is held down.
class Touch : public Component {
public:
    METHODS(onEnter, onExit, onPress, onRelease, onClick, onDragStart, onDrag, onDragEnd, onDrop, On)
    static Ref<Touch> On(Ref<Object> object); // adds one when there is none

    Event<const TouchEvent&> onEnter, onExit;
    Event<const TouchEvent&> onPress, onRelease, onClick;
    Event<const TouchEvent&> onDragStart, onDrag, onDragEnd;
    Event<const TouchEvent&> onDrop; // Something was let go over it.

    static Ref<Object> Clicked(); // what is being clicked right now: the button whose handlers run

    // How far a finger moves before it drags. Small fingers tremble.
    static constexpr float dragsFrom = 12;
    // How far it slips on a button before the list around takes it, or the tap is taken back: 4 mm.
    static constexpr float slips = 60;
};
