#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class GameMoreListNode;

// A card of the strip of a camp's days
class MoreListDay : public Component {
public:
    FIELDS(seletBg, bg, colors, stutes, dayNum)
    METHODS(Init, Choose)
    STATE(gameMoreListNode, day)

    void Started() override;
    void Init(int ofDay, int nowDay);
    void Choose(); // by a finger

    Ref<GameMoreListNode> gameMoreListNode;
    Ref<Object> seletBg; // around an earlier day that is looked at

private:
    Ref<Picture> bg;
    std::vector<Color> colors;       // past, today, later
    std::vector<Ref<Object>> stutes; // the same
    Ref<Label> dayNum;
    int day = 0;
};
