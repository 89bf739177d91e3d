#pragma once
#include "games/framework/FreeLevels.h"
#include "games/framework/GameLvPanl.h"

class GameReadyNode;

// The levels of a game by difficulty, in place of the pages of ten. No screen of the app shows them so far: they are
// there for replaced methods.
class LevelGroups : public Component {
public:
    FIELDS(gameReadyNode, simplenessPnl, mediumPnl, difficultyPnl, lvItems)
    METHODS(CreatItem, OutLineRefresh, isLock, isLockOffline, GetAge, Open, GetConfig, GetGameLvLock)
    STATE(levels, mGameId)

    void Open(int gameId); // reads the game's tables
    void CreatItem();
    void OutLineRefresh(); // from what was won on this device
    void Refresh(const OutLineGameManager::Model& won);
    // Both tell whether a level can be played; the names are older than that.
    bool isLock(int level, std::vector<int> enabledLevels) const { return levels.IsOpen(level, enabledLevels); }
    bool isLockOffline(int level) const { return levels.IsOpenOffline(level, mGameId); }
    int GetAge() const { return FreeLevels::AgeOfChild(); }

    std::vector<Ref<LvItem>> lvItems;
    FreeLevels levels;

private:
    void GetConfig();
    void GetGameLvLock();

    Ref<GameReadyNode> gameReadyNode;
    Ref<GameLvPanl> simplenessPnl, mediumPnl, difficultyPnl;
    int mGameId = 0;
};
