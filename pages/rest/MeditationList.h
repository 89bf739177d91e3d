#pragma once
#include "pages/rest/RestTrack.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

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
    FIELDS(meditation, sprites, pages, tabs, CloseBtn, item)
    void Created() override;
    void Open();  // with the page of what plays
    bool Close(); // whether it was open

private:
    void Change(size_t page);

    Ref<Meditation1> meditation;
    std::vector<Sprite> sprites;
    std::vector<Ref<Object>> pages, tabs;
    Ref<Object> CloseBtn;
    Ref<MeditationItem> item;
    std::vector<Ref<MeditationItem>> meditationItems;
};
