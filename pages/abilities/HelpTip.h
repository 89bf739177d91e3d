#pragma once
#include "framework/SecondaryWindow.h"
#include "stage/Label.h"
#include "stage/Picture.h"

struct AbilityData;

namespace MoreTrainHelp {
// A part of an ability
class AbilityItem : public Component {
public:
    FIELDS(titleText)
    METHODS(Init)
    STATE(ability)
    void Init();
    std::string ability;

private:
    Ref<Label> titleText;
};
}

// What an ability is good for, and what belongs to it
class HelpTip : public SecondaryWindow {
public:
    FIELDS(iconBg, colorBg, titleText, trainDesText, abilityGroupContent, abilityItem)
    METHODS(Open, RefreshView)

    void Open();
    void RefreshView();

    const AbilityData* data = nullptr;

private:
    Ref<Picture> iconBg, colorBg;
    Ref<Label> titleText, trainDesText;
    Ref<Object> abilityGroupContent;
    Ref<MoreTrainHelp::AbilityItem> abilityItem;
};
