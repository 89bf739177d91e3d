#pragma once
#include "stage/ScrollView.h"

// A thin bar beside a text or list that scrolls up and down: how much of it is seen, and where. It is hidden while all
// of it is.  Bar  size=10,900  ScrollBar view=Text thumb=Bar/Thumb more=Fade
class ScrollBar : public Component {
public:
    FIELDS(view, thumb, more)
    void AfterUpdate() override;
    double Rests() const override { return untilWoken; } // What it follows is drawn when it moves.

private:
    Ref<ScrollView> view;
    Ref<Object> thumb; // fills its own place in this object
    Ref<Object> more;  // is shown until the end is reached; may be none
};
