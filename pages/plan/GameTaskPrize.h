#pragma once
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "widgets/CommonAnimationNew.h"

// The gift of a day of the first week: a box to tap open, then what was in it. Something to wear is put on at once.
class GameTaskPrize : public Component {
public:
    FIELDS(ca1, ca2, ca3, icon, prizeName, title, sps, coins, coinsName, btnGet, count1, count2)
    METHODS(Open, Close, PayOut)
    STATE(action, isPlay, isCan, isHead, isHave, prizeId)

    void Started() override;
    void Open(std::function<void()> then, int day);
    void Close();

private:
    void Unpack();
    void Collect();
    void PayOut(const std::vector<int>& owned);

    Ref<CommonAnimationNew> ca1, ca2, ca3; // coming and going; the waiting box; its lid
    Ref<Picture> icon;
    Ref<Label> title;
    std::vector<std::string> prizeName; // by day
    std::vector<Sprite> sps;
    Sprite coins; // in place of what the child has already
    std::string coinsName;
    Ref<Object> btnGet, count1, count2; // the box, all that is seen with it, and afterwards
    std::function<void()> action;       // when it has gone
    bool isPlay = false, isCan = false; // is going; may be collected
    bool isHead = false, isHave = false;
    int prizeId = 0;
};
