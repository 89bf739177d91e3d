#pragma once
#include "stage/Picture.h"

class Firefly : public Component {
public:
    FIELDS(body, glow, asleep, awake, note)
    void WakeUp(); // glows, and sounds its own note
    void FallAsleep();
    void ShakeHead();

private:
    Ref<Picture> body, glow;
    Sprite asleep, awake;
    float note = 1; // 1.5: a fifth higher
};
