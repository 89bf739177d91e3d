#pragma once
#include "games/framework/GameOf.h"
#include "games/game37/Game37Hint.h"
#include "games/game37/Game37MapManager.h"

struct Game37Round { // what a line of tables/levels.txt says of its gardens
    FIELDS(roundId, mapId, isFlat)
    int roundId = 0;     // also the place of its maze in Game37MapDataConfig, from 1 on
    int mapId = 1;       // that of its size in Game37MapSizeConfig
    bool isFlat = false; // The ball must also roll up.

    int Target() const { return 1; }
};

// Bring the ball home.
class Game37Node : public GameOf<Game37Round> {
public:
    FIELDS(map, rightAnim, hint)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override { map->isPlaying = true; }
    void RoundOver() override;
    std::string GetDepValue() override { return PerSecond(float(cells)); }

private:
    void OnHome();

    Ref<Game37MapManager> map;
    Ref<CommonAnimationNew> rightAnim; // the tick
    Ref<Game37Hint> hint;
    int cells = 0;
};
