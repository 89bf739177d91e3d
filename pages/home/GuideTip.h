#pragma once
#include "stage/Object.h"

// Shows a child what one button is for, the first time: all else is dark, a hand points at it, 亮亮 says the words. The
// tap goes to the button itself. The template is MainPage/GuideTip.txt.
class GuideTip : public Component {
public:
    FIELDS(hole)
    METHODS(PointAt)
    STATE(button)

    bool PointAt(Ref<Object> button); // false, and nothing is shown, where that is not to be seen
    void AfterUpdate() override { Follow(); }
    double Rests() const override { return untilWoken; }

private:
    void Follow();

    Ref<Object> hole; // stands where the button is, and carries the hand and the words
    Ref<Object> button;
};
