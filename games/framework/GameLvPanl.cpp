/*
 * Splits the levels of each difficulty into pages and keeps the dots, the tabs and the centred
 * page in step. Init comes first, as it looks up the view that the later calls use; each Create
 * call then appends its pages. A page's place in hardGroups is also its name and its dot's name,
 * which is how scrolling, taps and SelectLvitem find their way to ShowWhere.
 */
#include "games/framework/GameLvPanl.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameLvPanl, Component)

void GameLvPanl::Init()
{
    HOTFIX();
    if (!panelView)
        panelView = Find<RecetChirdMini>();
    panelView->onItemChanged.Add<&GameLvPanl::ValueChange>(this);
    for (int i = 0; i < 3; ++i)
        UiEventListener::Get(TabOf(i)->object)->onClick.Add(this, [this, i](Ref<Object>) { TabClick(i + 1); });
}

void GameLvPanl::CreateSimpleness(int minLv, int maxLv)
{
    HOTFIX(minLv, maxLv);
    Create(Simple, minLv, maxLv);
}

void GameLvPanl::CreateMedium(int minLv, int maxLv)
{
    HOTFIX(minLv, maxLv);
    Create(Medium, minLv, maxLv);
}

void GameLvPanl::CreateDiff(int minLv, int maxLv)
{
    HOTFIX(minLv, maxLv);
    Create(Difficult, minLv, maxLv);
}

void GameLvPanl::Create(Difficulty difficulty, int minLv, int maxLv)
{
    constexpr int perPage = 8;
    // Levels 1 to 20 give the pages 1–8, 9–16 and 17–20. With maxLv below minLv no page is made,
    // and the difficulty keeps its -1.
    for (int first = minLv; first <= maxLv; first += perPage) {
        const Ref<Object> page = groupTf->object->Copy(groupParent);
        const int place = int(hardGroups.size());
        page->name = std::to_string(place);
        page->SetActive(true);
        hardGroups.push_back(page->Find<HardGroup>());
        hardGroups.back()->Init(first, std::min(first + perPage - 1, maxLv));
        // Places run on across the difficulties: after three easy pages the first medium page has
        // place 3. The first page sets both ends, later ones move only last.
        if (pages[difficulty].first < 0)
            pages[difficulty].first = place;
        pages[difficulty].last = place;
        const Ref<Object> dot = indexTf->object->Copy(indexParent);
        dot->name = page->name;
        dot->SetActive(true);
    }
    if (object->IsShown())
        panelView->SetCenter("0");
}

void GameLvPanl::ShowWhere(int page)
{
    if (const Ref<Object> dot = indexParent->Child(std::to_string(page)))
        dot->Find<Toggle>()->Set(true);
    // A difficulty without pages spans -1 to -1, which no page's place can match.
    for (int i = 0; i < 3; ++i)
        if (page >= pages[i].first && page <= pages[i].last)
            TabOf(i)->Set(true);
}

void GameLvPanl::ValueChange(Ref<Object> page, float scaleSpaceToCenter)
{
    HOTFIX(page, scaleSpaceToCenter);
    if (scaleSpaceToCenter == 0)
        ShowWhere(std::atoi(page->name.c_str()));
}

void GameLvPanl::TabClick(int value)
{
    HOTFIX(value);
    // The tab of a difficulty without pages does nothing, since its first is still -1.
    if (value < 1 || value > 3 || pages[value - 1].first < 0)
        return;
    ShowWhere(pages[value - 1].first);
    panelView->SetCenter(std::to_string(pages[value - 1].first));
}

void GameLvPanl::SelectLvitem(int maxLv, float time)
{
    HOTFIX(maxLv, time);
    // Both end levels belong to a page: with pages 1–8 and 9–16, level 9 gives place 1. A level
    // that is on no page starts nothing.
    const auto page = std::ranges::find_if(
        hardGroups, [maxLv](const auto& group) { return group->minLv <= maxLv && maxLv <= group->maxLv; });
    if (object->IsShown() && page != hardGroups.end())
        Start(CenterLater(int(page - hardGroups.begin())));
}

Routine GameLvPanl::CenterLater(int page)
{
    WAIT(EndOfFrame());
    panelView->SetCenter(std::to_string(page));
    ShowWhere(page);
}
