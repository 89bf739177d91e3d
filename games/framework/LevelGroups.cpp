#include "games/framework/LevelGroups.h"
#include "games/framework/GameReadyNode.h"
#include "stage/HotFix.h"

COMPONENT(LevelGroups, Component)

void LevelGroups::Open(int gameId)
{
    HOTFIX(gameId);
    mGameId = gameId;
    GetConfig();
    GetGameLvLock();
}

void LevelGroups::GetConfig()
{
    HOTFIX();
    levels.ReadGroups(mGameId);
}

void LevelGroups::GetGameLvLock()
{
    HOTFIX();
    levels.ReadLock(mGameId);
}

void LevelGroups::CreatItem()
{
    HOTFIX();
    simplenessPnl->Init();
    for (const HardGroupModel& group : levels.groups) {
        if (!group.IsDisplay)
            continue;
        if (group.gameGrade == 1)
            simplenessPnl->CreateSimpleness(group.minLv, group.maxLv);
        else if (group.gameGrade == 2)
            simplenessPnl->CreateMedium(group.minLv, group.maxLv);
        else if (group.gameGrade == 3)
            simplenessPnl->CreateDiff(group.minLv, group.maxLv);
    }
    lvItems.clear();
    for (const Ref<GameLvPanl>& panel : { simplenessPnl, mediumPnl, difficultyPnl })
        if (panel)
            for (const Ref<HardGroup>& page : panel->hardGroups)
                lvItems.insert(lvItems.end(), page->lvItems.begin(), page->lvItems.end());
    for (const Ref<LvItem>& item : lvItems)
        item->onChosen.Set(gameReadyNode.Get(), [this](int level) { gameReadyNode->StartLevel(level); });
}

void LevelGroups::OutLineRefresh()
{
    HOTFIX();
    Refresh(FreeLevels::Won(mGameId));
}

void LevelGroups::Refresh(const OutLineGameManager::Model& won)
{
    const int next = std::max(won.historyMaxLevel + 1, levels.OpenFromTheStart());
    for (const Ref<LvItem>& item : lvItems)
        item->InitOffline(levels, won, next);
    simplenessPnl->SelectLvitem(next, 0.6f);
    gameReadyNode->ChooseLevel(next);
}
