#pragma once
#include "games/framework/GameOf.h"
#include "games/game22/Game22MapManager.h"

// Bombs sleep on the board, which turns before the child's eyes; it draws a path that wakes none of them.
class Game22Node : public GameOf<Game22Round> {
public:
    FIELDS(map, sleeper)
    METHODS(Observe, ShowWay, CheckGameResult, Refresh)
    STATE(observing, awoken)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    std::string GetDepValue() override;

private:
    Routine Observe();
    Routine ShowWay();
    void CheckGameResult();
    void Refresh();

    Ref<Game22MapManager> map;
    Ref<Object> sleeper; // in 亮亮's bubble: whom the path must not wake
    RoutineRef observing;
    int awoken = 0; // ways in a row that woke a bomb
};
