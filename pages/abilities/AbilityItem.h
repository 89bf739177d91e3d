#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class CommonAnimationNew;
struct AbilityData;

// The way into the training of one ability. Whoever makes it sets its data first.
class AbilityItem : public Component {
public:
    FIELDS(icon, titleText, btnEnter, anim)
    METHODS(Init, RefreshView, BtnEnter)

    void Init();
    void RefreshView();
    void BtnEnter();

    AbilityData* data = nullptr;
    Ref<CommonAnimationNew> anim; // It comes up.

private:
    Ref<Picture> icon;
    Ref<Label> titleText;
    Ref<Object> btnEnter;
};
