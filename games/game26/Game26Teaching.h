#pragma once
#include "games/game26/Game26Board.h"
#include "games/teaching/BaseTeachingStep.h"

// A board of its own, on which two blocks must make way. The steps share it.
class Game26Teaching : public BaseTeaching {
public:
    FIELDS(board)
    void Started() override;
    Ref<Game26Board> board;
};

class Game26TalkStep : public BaseTeachingStep {
public:
    FIELDS(voice)
    void Started() override;

protected:
    std::string voice;
};

// A hand shows the next move with a copy of the block, again and again, until the child has made it.
class Game26DragStep : public Game26TalkStep {
public:
    FIELDS(stepsLeft, finger, ghost)
    STATE(demonstrating)
    void Started() override;

private:
    Game26Board& Board() const { return *static_cast<Game26Teaching&>(*teaching).board; }
    Routine Demonstrate();
    void End(std::function<void()> then);

    int stepsLeft = 0; // after the move; −1: The animal has left.
    Ref<Object> finger, ghost;
    RoutineRef demonstrating;
};
