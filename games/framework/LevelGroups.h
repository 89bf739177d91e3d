#pragma once
#include "content/Table.h"
#include "games/framework/GameLvPanl.h"
#include "net/OutLineGameManager.h"
#include <optional>

// The levels of a game by difficulty, in place of the pages of ten. No screen of the app shows them so far: they are
// there for replaced methods.
struct HardGroupModel {
    std::string hardName; // as it is read
    int minLv = 0, maxLv = 0;
    int gameGrade = 1; // 1 easy, 2 medium, 3 difficult
    bool IsDisplay = true;
};

struct LvStateModel { // what a child of this age need not earn
    int age = 0;
    std::vector<int> games; // All levels up to the largest of these are open.
};

class LevelGroups : public Component {
public:
    FIELDS(gameReadyNode, simplenessPnl, mediumPnl, difficultyPnl, lvItems)
    METHODS(CreatItem, OutLineRefresh, isLock, isLockOffline, GetAge)

    void Open(int gameId); // reads the game's tables
    void CreatItem();
    void OutLineRefresh(); // from what was won on this device
    // Both tell whether a level can be played; the names are older than that.
    bool isLock(int level, std::vector<int> enabledLevels) const;
    bool isLockOffline(int level) const;
    int GetAge() const; // 4 or 6

    std::vector<HardGroupModel> hardGroupModels;
    std::optional<LvStateModel> lvStateModel;
    std::vector<Ref<LvItem>> lvItems;

private:
    void GetConfig();
    void GetGameLvLock();
    OutLineGameManager::Model Won() const;
    int OpenFromTheStart() const; // the last such level; 0: none

    Ref<GameReadyNode> gameReadyNode;
    Ref<GameLvPanl> simplenessPnl, mediumPnl, difficultyPnl;
    int mGameId = 0, age = 0;
};
