#pragma once
#include "games/framework/LvItem.h"

// A page of levels of one difficulty
class HardGroup : public Component {
public:
    FIELDS(itemTf, itemParent, minLv, maxLv, lvItems)
    METHODS(Init, CreatItem)

    void Init(int first, int last);
    int minLv = 0, maxLv = 0;
    std::vector<Ref<LvItem>> lvItems;

private:
    void CreatItem();
    Ref<LvItem> itemTf;
    Ref<Object> itemParent;
};
