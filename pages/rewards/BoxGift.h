#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class BoxNode;
class CommonAnimationNew;
namespace protocol {
class UserBlindBoxesTask;
}

// A prize on the band; a tap shows it large.
class BoxGift : public Component {
public:
    FIELDS(Border, Owned, boxNode, id, icon)
    METHODS(Click)

    void Created() override;
    void Click(Ref<Object> tapped);

    std::string id; // its picture's name
    Ref<Object> Border, Owned;
    Ref<Picture> icon;

private:
    Ref<BoxNode> boxNode;
};

// One of five prizes that were won together
class BoxGiftItem : public Component {
public:
    FIELDS(icon, text, ShowAnim)
    METHODS(Init, PlayAnim)

    void Init(Sprite picture, std::string_view name);
    void PlayAnim();

private:
    Ref<Picture> icon;
    Ref<Label> text;
    Ref<CommonAnimationNew> ShowAnim;
};

// Something to do for lucky coins: still to do, done, or paid
class BoxTaskItem : public Component {
public:
    FIELDS(boxNode, progress, LockyNum, Type1, Type2, Type3)
    METHODS(Init, GetGift)
    STATE(TaskId, isAsked)

    void Created() override;
    void Init(const protocol::UserBlindBoxesTask& task);
    void GetGift(Ref<Object> tapped);

private:
    Ref<BoxNode> boxNode;
    Ref<Label> progress, LockyNum;
    Ref<Object> Type1, Type2, Type3; // the ways on: go there, take the coins, none
    int TaskId = 0;
    bool isAsked = false; // It is not known yet whether the coins came.
};
