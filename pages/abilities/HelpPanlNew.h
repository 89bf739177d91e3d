#pragma once
#include "framework/SecondaryWindow.h"
#include "pages/abilities/HelpAnimItem.h"
#include "stage/Label.h"
#include "stage/PerRun.h"

// What an ability is, and three things that a child can do with it. Its sign moves the first time, and again after a
// game.
class HelpPanlNew : public SecondaryWindow {
public:
    FIELDS(title, titleTxt, titleBg, animItems, abilityDes, iconTypePar, allPics, pics, picDesName)
    METHODS(Show, Init, RefreshAnimStatus)
    STATE(curAnimItems, ability)

    static void Show(int ability); // over the page

    void Init(const std::string& name, const std::string& des, int id, const std::vector<std::string>& pictureName,
        const std::vector<std::string>& pictureDescription);
    void RefreshAnimStatus(int id);
    void Disabled() override;

    static inline PerRun<bool> played10 { false }, played20 { false }, played30 { false }, played40 { false },
        played50 { false }, played60 { false };

private:
    Ref<Label> title, abilityDes;
    std::vector<Ref<Label>> titleTxt, picDesName;
    std::vector<Ref<Picture>> titleBg, pics;
    std::vector<Ref<HelpAnimItem>> animItems; // 10 to 60
    Ref<HelpAnimItem> curAnimItems;
    int ability = 0;
    Ref<Object> iconTypePar;
    std::vector<Sprite> allPics;
};
