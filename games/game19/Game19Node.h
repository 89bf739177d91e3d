#pragma once
#include "games/framework/GameOf.h"
#include "games/game19/Game19Board.h"

struct Game19Round {
    FIELDS(roundId, mapID, moveSpeed, genCnt, genGroupCnt, genGroupTime, genObjTime, targetNumber)
    int roundId = 0;
    std::string mapID;
    float moveSpeed = 0;             // points a second
    int genCnt = 0, genGroupCnt = 0; // trains of a schedule, and how many groups they come in
    std::vector<float> genGroupTime; // seconds, at least and at most: before a group,
    std::vector<float> genObjTime;   // and before each train
    int targetNumber = 0;
    int Target() const { return targetNumber; }

    std::vector<float> GenActorGroup() const; // the schedule: how long each train waits in its gate
};

// Turn the switches, so that each train finds its own house.
class Game19Node : public GameOf<Game19Round> {
public:
    FIELDS(board)
    METHODS(HelpResponse, GamePause, ChangeRoundOver, AllActorIsDie, SendTrains, OnArrive, ShowResult)
    STATE(departures, helping)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    // For modules
    void HelpResponse();    // For three seconds each house takes every train.
    void GamePause();       // All trains stand, and none leaves any more.
    void ChangeRoundOver(); // at once while the board comes or goes, otherwise if no train is left
    bool AllActorIsDie() const { return board->IsEmpty(); }
    std::string GetDepValue() override;

private:
    Routine SendTrains(int gate);
    void OnArrive(Ref<Game19Train> train);
    void ShowResult(int house, bool isRight);
    void ExplainSwitch();

    Ref<Game19Board> board;
    std::vector<RoutineRef> departures;
    RoutineRef helping;
};
