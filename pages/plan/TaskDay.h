#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class GameTaskListNode;

// A card of the strip of days: a day of training, or the assessment after it
class TaskDay : public Component {
public:
    FIELDS(seletBg, selectColor, normalColor, bg, colors, stutes, icons, sps, dayNum)
    METHODS(Init, Choose)
    STATE(gameTaskListNode, days, isSurvey)

    void Started() override;
    void Init(int ofDay, bool survey, int nowDay);
    void Choose(); // by a finger

    Ref<GameTaskListNode> gameTaskListNode;
    Ref<Object> seletBg; // around an earlier day that is looked at
    int days = 0;
    bool isSurvey = false;

private:
    Color selectColor, normalColor;
    Ref<Picture> bg;
    std::vector<Color> colors;       // past, today, later
    std::vector<Ref<Object>> stutes; // the same
    std::vector<Ref<Picture>> icons; // in each of them
    std::vector<Sprite> sps;         // with a gift, without, assessment
    Ref<Label> dayNum;
};
