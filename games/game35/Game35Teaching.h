#pragma once
#include "games/game35/Game35Board.h"
#include "games/teaching/BaseTeachingStep.h"

// One idiom lies, another one stands on it and is read upwards.
class Game35Teaching : public BaseTeaching {
public:
    FIELDS(board)
    void Started() override;
    Ref<Game35Board> board;
};

// A hand draws the next idiom, again and again, until the child has done it.
class Game35DrawStep : public BaseTeachingStep {
public:
    FIELDS(voice, finger)
    STATE(demonstrating)
    void Started() override;

private:
    Routine Demonstrate();

    std::string voice;
    Ref<Object> finger;
    RoutineRef demonstrating;
};

// Shows a button that comes after the game.
class Game35ButtonStep : public BaseTeachingStep {
public:
    FIELDS(voice, button, isLast)
    void Started() override;

private:
    std::string voice;
    Ref<Object> button;
    bool isLast = false;
};
