#pragma once
#include "pages/rest/RestTrack.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "widgets/UISwitchAnimation.h"

class Meditation1;

class MeditationItem : public Component {
public:
    FIELDS(text, image, Select)
    Ref<Label> text;
    Ref<Picture> image;
    Ref<Object> Select; // It plays.
};

// All tracks with their pictures, a page for each kind
class MeditationList : public Component {
public:
    FIELDS(comes, meditation, sprites, pages, tabs, CloseBtn, item, none)
    METHODS(Open, Close, Change, ChangeList)
    STATE(meditationItems)
    void Created() override;
    void Open();  // with the page of what plays
    bool Close(); // whether it was open

private:
    void Change(int page);      // 1 to 3
    void ChangeList(int track); // shows that it plays, and its page

    Ref<UISwitchAnimation> comes;
    Ref<Meditation1> meditation;
    std::vector<Sprite> sprites;
    std::vector<Ref<Object>> pages, tabs;
    Ref<Object> CloseBtn, none; // none: without a network nothing of this kind can be heard.
    Ref<MeditationItem> item;
    std::vector<Ref<MeditationItem>> meditationItems;
};
