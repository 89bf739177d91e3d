#pragma once
#include "games/game40/Game40Controller.h"
#include "stage/Mask.h"
#include "stage/Object.h"
#include "stage/Picture.h"

// What a word means: a thing, or a number of one or two digits
class Game40Picture : public Component {
public:
    FIELDS(icon, number, ten, digit, shadow, Animals, Foods, Goods, Vehicle)
    METHODS(Init, ShowShadow)
    STATE(isNumber)
    void Init(const Game40Word& word);
    void ShowShadow(bool isShadow); // only its outline, where it has one

private:
    Ref<Picture> icon, digit;
    Ref<Object> number, ten;
    Ref<Mask> shadow;
    std::vector<Sprite> Animals, Foods, Goods, Vehicle; // of each group, as the words count them: from 1 on
    bool isNumber = false;
};

// A place on a page or in the row of what is to be found
class Game40Item : public Component {
public:
    FIELDS(picture, tick, isTarget, isHere)
    Ref<Game40Picture> picture;
    Ref<Object> tick;
    bool isTarget = false, isHere = false; // for scripts
};
