#pragma once
#include "games/framework/GameOf.h"
#include "games/game37/Game37Hint.h"
#include "games/game37/Game37MapManager.h"

struct Game37Round { // what a line of tables/levels.txt says of its gardens
    FIELDS(roundId, dataId, mapId, isFlat)
    int roundId = 0;
    int dataId = 0;      // the place of its maze in Game37MapDataConfig, from 1 on; 0: that of the round
    int mapId = 0;       // that of its size in Game37MapSizeConfig
    bool isFlat = false; // The ball must also roll up.

    int Target() const { return 1; }
    int Maze() const { return dataId > 0 ? dataId : roundId; }
};

// Bring the ball home.
class Game37Node : public GameOf<Game37Round> {
public:
    FIELDS(map, rightAnim, hint)
    METHODS(OnHome, TellWay)
    STATE(maze)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    void RoundOver() override;
    std::string GetDepValue() override;

private:
    void OnHome();
    void TellWay(Game37Hint::Way way); // to roll the ball

    Ref<Game37MapManager> map;
    Ref<CommonAnimationNew> rightAnim; // light from the open door
    Ref<Game37Hint> hint;
    Game37ItemModel maze; // Where the table lacks one, the last one comes again.
};
