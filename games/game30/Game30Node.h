#pragma once
#include "games/framework/GameOf.h"
#include "games/game30/Game30MapManager.h"

// A submarine eats numbered stars in their order, and keeps away from spiky fish.
class Game30Node : public GameOf<Game30Round> {
public:
    FIELDS(map)
    METHODS(Arrive)
    STATE(DepthValue, arriving)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    Routine Arrive();

    Ref<Game30MapManager> map;
    int DepthValue = 0; // the fish of all rounds
    RoutineRef arriving;
};
