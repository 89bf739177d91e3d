#pragma once
#include "games/game28/Game28FerrisWheel.h"
#include "games/teaching/BaseTeachingStep.h"

// An ostrich and a monkey. A hand shows where each belongs, until the child has brought it there.
class Game28Teaching : public BaseTeaching {
public:
    FIELDS(wheel, hand)
    void Started() override;

    Ref<Game28FerrisWheel> wheel;
    Ref<Object> hand;
};

class Game28Step : public BaseTeachingStep {
protected:
    Game28Teaching& Tutorial() const { return static_cast<Game28Teaching&>(*teaching); }
    Game28FerrisWheel& Wheel() const { return *Tutorial().wheel; }
};

// Both are seen.
class Game28Step1 : public Game28Step {
public:
    void Started() override;
};

// One of them goes back to its cabin.
class Game28Step2 : public Game28Step {
public:
    FIELDS(voice)
    void Started() override;
    void Disabled() override;

private:
    Routine LetPlace();

    std::string voice;
};

// They look out of their cabins.
class Game28Step3 : public Game28Step {
public:
    void Started() override;

private:
    Routine Reveal();
};
