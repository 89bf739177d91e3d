#pragma once
#include "widgets/CommonAnimationNew.h"

// A ring of pieces that fly apart each time it is shown; then it hides itself. The template is in
// common/templates/OtherSundry/GameExplode.txt.
class GameExplode : public Component {
public:
    FIELDS(radius, smallRadius, playTime, itemNum, caIt)
    METHODS(Init)
    STATE(cas)
    void Enabled() override { Init(); }
    void Init(); // makes the pieces, unless they are there

    int itemNum = 8;

private:
    float smallRadius = 20, radius = 160; // where the pieces begin and end
    float playTime = 0.5f;
    Ref<CommonAnimationNew> caIt; // the piece to copy, with a track each for place, scale and opacity
    std::vector<Ref<CommonAnimationNew>> cas;
};
