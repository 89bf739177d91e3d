#pragma once
#include "games/game16/Game16Pass.h"
#include "games/teaching/BaseTeachingStep.h"

// A garden with two bars, in which all steps are played.
class Game16Teaching : public BaseTeaching {
public:
    FIELDS(gamePass)
    METHODS(Show)
    void Started() override;
    void Show(); // as nobody has played in it yet, with its bars in sight

    Ref<Game16Pass> gamePass;
};

class Game16Step : public BaseTeachingStep {
protected:
    Game16Teaching& Lesson() const { return static_cast<Game16Teaching&>(*teaching); }
    Game16Pass& Pass() const { return *Lesson().gamePass; }
    int Exit() const { return Pass().Garden().TargetGrid; }
};

class Game16Step1 : public Game16Step {
public:
    FIELDS(frames)
    void Started() override;

private:
    std::vector<Ref<Object>> frames; // round the two bars
};

class Game16Step2 : public Game16Step {
public:
    void Started() override;

private:
    Routine ShowWay();
};

class Game16Step3 : public Game16Step {
public:
    FIELDS(finger)
    METHODS(OnSelectTarget)
    void Started() override;

private:
    void OnSelectTarget(int flower);
    Routine Finish();

    Ref<Object> finger;
};
