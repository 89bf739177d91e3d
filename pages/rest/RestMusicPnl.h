#pragma once
#include "pages/rest/RestTrack.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "widgets/UISwitchAnimation.h"

class Meditation1;

class RestMusicItem : public Component {
public:
    FIELDS(carshTip, idIcon, idTxt, nameTxt, musicTypeTxt, chosen)
    Ref<Object> carshTip, idIcon, chosen; // It is on the device; it plays.
    Ref<Label> idTxt, nameTxt, musicTypeTxt;
};

// All tracks, numbered
class RestMusicPnl : public Component {
public:
    FIELDS(node, comes, sheet, closeBtn, countText, musicItemParent, itemTf)
    METHODS(Enter, Exit, Refresh)
    STATE(musicItems)
    void Created() override;
    void Enter();
    void Refresh(); // which one plays, and which ones the device has
    bool Exit();    // whether it was open

private:
    Ref<Meditation1> node;
    Ref<UISwitchAnimation> comes;
    Ref<Object> sheet, closeBtn, musicItemParent;
    Ref<Label> countText;
    Ref<RestMusicItem> itemTf;
    std::vector<Ref<RestMusicItem>> musicItems;
};
