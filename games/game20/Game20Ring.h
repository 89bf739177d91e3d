#pragma once
#include "stage/Label.h"
#include "stage/Object.h"
#include "stage/Picture.h"

class Game20Ring : public Component {
public:
    FIELDS(body, shadow, border, outer, inner, value)
    METHODS(Init, Lift)

    void Init(int number, float width, Color outerColor, Color innerColor);
    void Lift(bool isLifted);

    Ref<Object> body;   // what is seen of it: it may sway, and the ring stays where it is
    Ref<Object> border; // Of this ring is spoken.

private:
    Ref<Object> shadow;
    Ref<Picture> outer, inner;
    Ref<Label> value;
};
