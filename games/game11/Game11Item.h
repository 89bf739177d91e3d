#pragma once
#include "stage/Label.h"

// A card with a number
class Game11Item : public Component {
public:
    FIELDS(normal, right, firstTagImg, normalNumtext, rightNumText)
    METHODS(Init, SetRightEffect)

    void Init(int number, bool isFirst);
    void SetRightEffect();

private:
    Ref<Object> normal, right, firstTagImg; // its two faces, and the flag where the sequence begins
    Ref<Label> normalNumtext, rightNumText;
};
