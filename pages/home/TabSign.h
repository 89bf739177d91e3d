#pragma once
#include "stage/Picture.h"

// The look of a tab: quiet, or chosen, when its sign moves once. Stands beside the Toggle.
class TabSign : public Component {
public:
    FIELDS(quiet, sign, frames, seconds)
    void Created() override;

private:
    void Show(bool isChosen);

    Ref<Object> quiet; // in place of the toggle's mark
    Ref<Picture> sign; // on the mark
    std::vector<Sprite> frames;
    float seconds = 0.4f;
};
