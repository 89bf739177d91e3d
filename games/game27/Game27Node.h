#pragma once
#include "games/framework/GameOf.h"
#include "games/game27/Game27Board.h"

// Catch the parts that the robots lack.
class Game27Node : public GameOf<Game27Round> {
public:
    FIELDS(map)
    METHODS(OnPart, OnRobot, OnWrong, PauseAnim)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    void OnPart();
    void OnRobot(Ref<Object> robot);
    void OnWrong(Ref<Object> place);
    void PauseAnim(); // A mistake: The belts stand still for a moment.

    Ref<Game27Board> map;
};
