#pragma once
#include "games/framework/GameOf.h"
#include "games/game4/Game4Sea.h"

// Feed every hungry fish once.
class Game4Node : public GameOf<Game4Round> {
public:
    FIELDS(sea, TotalFishCount)
    METHODS(OnFed)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    void RoundOver() override;
    bool IsRoundOver(bool isRightAction) override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnFed(Ref<Game4Fish> fish, Game4Appetite was);

    Ref<Game4Sea> sea;
    int TotalFishCount = 0; // hungry ones, fed or not
};
