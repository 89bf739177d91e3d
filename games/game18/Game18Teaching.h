#pragma once
#include "games/game18/Game18Answer.h"
#include "games/game18/Game18Conveyor.h"
#include "games/teaching/BaseTeachingStep.h"

class Game18Teaching : public BaseTeaching { };

class Game18Step1 : public BaseTeachingStep {
public:
    FIELDS(cake)
    void Started() override;

private:
    Ref<Game18Cake> cake;
};

// Six of that kind ride into the oven, and two others.
class Game18Step2 : public BaseTeachingStep {
public:
    FIELDS(conveyor)
    void Started() override;

private:
    Ref<Game18Conveyor> conveyor;
};

class Game18Step3 : public BaseTeachingStep {
public:
    FIELDS(answer, isOpen)
    METHODS(OnClick)
    void Started() override;

private:
    void OnClick(Ref<Game18Opinion> opinion);
    Ref<Object> NextPiece() override;

    Ref<Game18Answer> answer;
    bool isOpen = false; // The child may answer.
};
