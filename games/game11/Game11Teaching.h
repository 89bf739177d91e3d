#pragma once
#include "games/game11/Game11Lantern.h"
#include "games/game11/Game11MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// Four numbers. The steps share their board.
class Game11Teaching : public BaseTeaching {
public:
    FIELDS(map, lantern, finger)
    void Started() override;

    Ref<Game11MapManager> map;
    Ref<Game11Lantern> lantern;
    Ref<Object> finger;
};

class Game11Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

// The child taps the next number. With the last one the lantern wakes up.
class Game11Step : public BaseTeachingStep {
public:
    METHODS(OnTapped)
    STATE(isCanClick)

    void Started() override;

private:
    Game11Teaching& Tutorial() const { return static_cast<Game11Teaching&>(*teaching); }
    void OnTapped(int card);

    bool isCanClick = true; // The number was not found yet.
};
