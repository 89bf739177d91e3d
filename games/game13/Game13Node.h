#pragma once
#include "games/framework/GameOf.h"
#include "games/game13/Game13MapManager.h"

struct Game13Round {
    FIELDS(roundId, observeTime, targetCount, mapConfigId, flipCount, flipMode, isRandom)
    int roundId = 0;
    float observeTime = 0; // for which the stars are seen
    int targetCount = 0;
    int mapConfigId = 0; // the place of its board in Game13MapSizeConfig, from 1 on
    int flipCount = 0;   // turns of the board
    std::vector<int> flipMode;
    ExactlyOne isRandom;

    int Target() const { return targetCount; }
};

// Stars hide behind some friends, the board turns over, and they are found again.
class Game13Node : public GameOf<Game13Round> {
public:
    FIELDS(map, turntable, surplus)
    METHODS(OnTapped, ShowSurplus, FlipBack)
    STATE(observing)

    void InitGameDataAndPnl() override;
    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    std::string GetDepValue() override;

private:
    Routine Leave(std::function<void()> callback);
    Routine FlipBack();
    void OnTapped(Ref<Game13Item> card);
    void ShowSurplus();
    void Collect(Ref<Game13Item> card);

    Ref<Game13MapManager> map;
    Ref<Object> turntable;
    std::vector<Ref<Object>> surplus; // places for stars in 亮亮's bubble; each has a star that comes when it is found
    RoutineRef observing;
};
