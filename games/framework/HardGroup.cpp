#include "games/framework/HardGroup.h"

COMPONENT(HardGroup, Component)

void HardGroup::Init(int first, int last)
{
    HOTFIX(first, last);
    minLv = first;
    maxLv = last;
    CreatItem();
}

void HardGroup::CreatItem()
{
    HOTFIX();
    for (int level = minLv; level <= maxLv; ++level) {
        const Ref<Object> made = itemTf->object->Copy(itemParent);
        made->SetActive(true);
        lvItems.push_back(made->Find<LvItem>());
        lvItems.back()->lvIdNum = level;
    }
}
