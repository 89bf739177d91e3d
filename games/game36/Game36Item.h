#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Tween.h"

// A letter in its bubble.
class Game36Item : public Component {
public:
    FIELDS(charText, spitBall, body, curChar, isAway)
    METHODS(Init, Suck, Spit, Shake)
    STATE(point, above)

    void Init(const std::string& letter, Vec2 home);
    Tween Suck(Vec2 mouth);
    void Spit();
    void Shake(); // not now

    std::string curChar;
    bool isAway = false; // It flies, or was taken.

private:
    Ref<Label> charText;
    Ref<Object> spitBall; // lights and droplets
    Ref<Object> body;     // sways
    Vec2 point, above;
};
