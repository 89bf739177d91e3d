#pragma once
#include "games/framework/GameOf.h"
#include "games/game16/Game16Pass.h"

struct Game16Round {
    FIELDS(roundId, targetNumber, mapConfigId, ejectionTimes, jammingEjection, showEjcTIme, isShow, isRefreshOnWrong,
        isStartShown, exits)
    int roundId = 0, targetNumber = 1;
    int mapConfigId = 0;           // the place of its garden in Game16MapSizeConfig, from 1 on
    int ejectionTimes = 0;         // how often the ball turns
    int jammingEjection = 0;       // bars that it never meets
    float showEjcTIme = 0;         // for which the bars are seen,
    bool isShow = false;           // if they hide at all
    bool isStartShown = false;     // Where the ball starts is seen as early as the bars.
    bool isRefreshOnWrong = false; // A miss costs only time. Without a countdown there is a new garden in any case.
    int exits = 0;                 // so many flowers wake; 0: all

    int Target() const { return targetNumber; }
};

// Bars turn the ball: into which flower will it fly?
class Game16Node : public GameOf<Game16Round> {
public:
    FIELDS(gamePass)
    METHODS(HelpResponse, OnSelectTarget, ShowEjection)
    STATE(TotalEjectionCount, misses, rightInRow, playing)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    bool IsRoundOver(bool isRightAction) override;
    void HelpResponse(); // The bars appear once more, and hide again.
    std::string GetDepValue() override;

private:
    void NewGarden();
    Routine Enter(std::function<void()> callback);
    Routine Leave(std::function<void()> callback);
    Routine ShowEjection();
    void OnSelectTarget(int flower);
    Routine Shoot(int flower);
    Routine RefreshOnWrong();

    Ref<Game16Pass> gamePass;
    int TotalEjectionCount = 0;
    int misses = 0;     // in this round
    int rightInRow = 0; // in this game
    RoutineRef playing;
};
