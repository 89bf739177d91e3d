#pragma once
#include "stage/HotFix.h"
#include "stage/Object.h"

// The line under a row of tabs: it slides to the one that was tapped.
//     Line  BarSlide slider=Line targetItems=Tabs/* horizontal=yes
class BarSlide : public Component {
public:
    FIELDS(slider, horizontal, vertical, isSetDefaultPos, slideTime, targetItems)
    METHODS(PlaySlide, AddTargetItem, SetTargetItemList, SlideToChosen)

    void PlaySlide(Ref<Object> target); // none: hides the line
    void AddTargetItem(Ref<Object> target);
    void SetTargetItemList(std::vector<Ref<Object>> targets);
    void Started() override;

private:
    void SlideToChosen();

    Ref<Object> slider;
    bool horizontal = false, vertical = false; // the ways that it follows
    bool isSetDefaultPos = true;               // begins under the tab that is on
    float slideTime = 0.3f;
    std::vector<Ref<Object>> targetItems;
};
