#pragma once
#include "games/game27/Game27Board.h"
#include "games/teaching/BaseTeachingStep.h"

class CommonAnimationNew;
class Label;

// One robot, whose parts ride by until the child has caught them all
class Game27Teaching : public BaseTeaching {
public:
    FIELDS(map, round)
    void Created() override { map->Init(round, false); }

    Ref<Game27Board> map;
    Game27Round round;
};

class Game27Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

// The child starts the belts itself, and counts down.
class Game27Step2 : public BaseTeachingStep {
public:
    FIELDS(startGameBtn, Finger, text, timerAnim, countDownTime)
    METHODS(StartGame)
    void Started() override;

private:
    void StartGame();
    void Beat();

    Ref<Object> startGameBtn, Finger;
    Ref<Label> text;
    Ref<CommonAnimationNew> timerAnim; // a beat of the countdown
    int countDownTime = 3;
};

class Game27Step3 : public BaseTeachingStep {
public:
    void Started() override;

private:
    Ref<Object> NextPiece() override;
};
