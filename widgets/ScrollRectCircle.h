#pragma once
#include "stage/ScrollView.h"

// Makes the list of the scroll view beside it endless: what is far off at one end moves to the other. Its content has
// at least four entries, arranged by a Row or Column, and is twice as large as the view.
class ScrollRectCircle : public Component {
public:
    FIELDS(limitPosition)
    METHODS(Turn)
    STATE(isDraging)
    void Created() override;

    // Puts the first entry behind the last one, or the last before the first. What is seen does not move.
    static void Turn(Ref<Object> content, bool isForward);

    Vec2 limitPosition { 0.2f, 0.8f }; // It turns when the view is nearer to an end than this.
    bool isDraging = false;            // It holds still: under the finger, and while an entry is put into the middle.

private:
    void OnScrollValueChanged(Vec2 part);
};
