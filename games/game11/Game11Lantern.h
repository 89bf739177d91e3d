#pragma once
#include "stage/Component.h"
#include "stage/Ref.h"

class CommonAnimationNew;

// Sleeps until all numbers are found, and is warmer with each.
class Game11Lantern : public Component {
public:
    FIELDS(LightClose, LightOpen, lightAction, warmth)
    METHODS(Sleep, Warm, Wake)

    void Sleep();
    void Warm(float progress); // 0 to 1
    void Wake();

    Ref<CommonAnimationNew> lightAction; // how it wakes up

private:
    void Show(bool isAwake);
    Ref<Object> LightClose, LightOpen, warmth;
};
