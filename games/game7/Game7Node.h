#pragma once
#include "games/framework/GameOf.h"
#include "games/game7/Game7GamePnl.h"

// Every row, column and colour holds each numeral once: fill in what is missing.
class Game7Node : public GameOf<Game7Round> {
public:
    FIELDS(gamePnl, WrongCa)
    METHODS(OnWon)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnWon();
    Ref<Game7GamePnl> gamePnl;
    Ref<CommonAnimationNew> WrongCa; // when the time ends before the board is full
};
