#pragma once
#include "games/game19/Game19Board.h"
#include "games/teaching/BaseTeachingStep.h"

// One switch, and a train that waits until it leads home
class Game19Teaching : public BaseTeaching {
public:
    FIELDS(board)
    STATE(train, switchCell)
    void Created() override;

    Ref<Game19Board> board;
    Ref<Game19Train> train;
    int switchCell = 0;
};

class Game19Step : public BaseTeachingStep {
public:
    FIELDS(border, hand)

protected:
    Game19Teaching& Tutorial() const { return *teaching->Find<Game19Teaching>(); }
    void Point(Ref<Object> at);                          // with the signs that this step has
    void TellOf(std::string_view voice, Ref<Object> at); // and goes on

    Ref<Object> border, hand;
};

class Game19Step1 : public Game19Step {
public:
    void Started() override;
};

class Game19Step2 : public Game19Step {
public:
    void Started() override;
};

class Game19Step3 : public Game19Step {
public:
    METHODS(SwicthClick, OnArrive)

    void Started() override;

private:
    void SwicthClick(int cell);
    void OnArrive(Ref<Game19Train> train);
};
