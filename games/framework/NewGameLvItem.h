#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class GameReadyNode;

// A level to choose: its number and stars, or a lock.
class NewGameLvItem : public Component {
public:
    FIELDS(node, lv, lv2, stars, Select, defaultColor, color, star, Lock)
    METHODS(Init, Click, IsSelect, SetSelect)
    STATE(lvindex, isSelect)

    void Init(int maxlevel, int starNum, int lastGameLevel);
    void Click();
    bool IsSelect() const { return isSelect; }
    void SetSelect(bool value);
    int lvindex = 0;

private:
    Ref<GameReadyNode> node;
    Ref<Label> lv, lv2;
    std::vector<Ref<Picture>> stars;
    Ref<Object> Select, star, Lock;
    Color defaultColor, color; // of a star that is still to be won, and of a won one
    bool isSelect = false;
};
