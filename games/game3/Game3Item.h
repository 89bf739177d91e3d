#pragma once
#include "stage/Event.h"
#include "stage/HotFix.h"
#include "stage/Picture.h"

class SequenceAnimation;

// A lily pad, and the animal that comes up on it
class Game3Item : public Component {
public:
    FIELDS(seat, icon, clickEffect)
    METHODS(Come, Leave, Splash, Wake, onGone)
    STATE(leaving)

    void Come(Sprite animal, float stay);
    void Leave(float after);
    void Splash();
    void Wake(); // It should have slept on.

    Event<> onGone;
    Ref<Object> seat; // for the signs of right and wrong

private:
    Ref<Picture> icon;
    Ref<SequenceAnimation> clickEffect;
    RoutineRef leaving;
};
