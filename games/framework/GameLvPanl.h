#pragma once
#include "games/framework/HardGroup.h"
#include "widgets/ScrollRectChildCenter.h"
#include "widgets/Tab.h"

// Pages of eight levels, with a tab for each difficulty and a dot for each page. First Init, then the difficulties
// that the game has, in their order.
class GameLvPanl : public Component {
public:
    FIELDS(panelView, groupTf, groupParent, simpleNessTab, medTab, diffTab, indexTf, indexParent, hardGroups)
    METHODS(Init, CreateSimpleness, CreateMedium, CreateDiff, SelectLvitem, TabClick, ValueChange)
    STATE(pages)

    void Init();
    void CreateSimpleness(int minLv, int maxLv);
    void CreateMedium(int minLv, int maxLv);
    void CreateDiff(int minLv, int maxLv);
    void SelectLvitem(int maxLv, float time); // at the end of this frame
    void TabClick(int value);                 // 1 easy, 2 medium, 3 difficult
    void ValueChange(Ref<Object> page, float scaleSpaceToCenter);

    std::vector<Ref<HardGroup>> hardGroups; // the pages, named after their place: "0", "1", …

private:
    enum Difficulty { Simple, Medium, Difficult };
    struct Pages {
        FIELDS(first, last)
        int first = -1, last = -1;
    };
    void Create(Difficulty difficulty, int minLv, int maxLv);
    void ShowWhere(int page);
    Routine CenterLater(int page);
    Ref<Tab> TabOf(int difficulty) const { return std::array { simpleNessTab, medTab, diffTab }[size_t(difficulty)]; }

    std::array<Pages, 3> pages;
    Ref<RecetChirdMini> panelView;
    Ref<HardGroup> groupTf;
    Ref<Toggle> indexTf; // a page's dot
    Ref<Object> groupParent, indexParent;
    Ref<Tab> simpleNessTab, medTab, diffTab;
};
