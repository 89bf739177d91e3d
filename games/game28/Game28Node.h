#pragma once
#include "games/framework/GameOf.h"
#include "games/game28/Game28FerrisWheel.h"

// Cabins open one after the other; then everybody who was seen is sent back to the right one.
class Game28Node : public GameOf<Game28Round> {
public:
    FIELDS(wheel)
    METHODS(Play, Ask, Report)
    STATE(round, PostRoundOver)

    void LoadRoundScene() override;
    void PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback) override;
    void RoundStart() override;
    Ref<Object> NextPiece() override;
    bool IsRoundOver(bool isRightAction) override;
    std::string GetDepValue() override;

private:
    Routine Enter(std::function<void()> callback);
    Routine Exit(std::function<void()> callback);
    Routine Play();
    void Ask();
    void Report(int right, int wrong);

    Ref<Game28FerrisWheel> wheel;
    RoutineRef round;
    bool PostRoundOver = false; // What was reported ends the round.
};
