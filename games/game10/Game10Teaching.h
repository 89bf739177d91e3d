#pragma once
#include "games/game10/Game10Board.h"
#include "games/teaching/BaseTeachingStep.h"

// A round with a wooden horse and a train. The hand shows what is next, however the child has come there.
class Game10Teaching : public BaseTeaching {
public:
    FIELDS(board, hand)
    METHODS(ShowNext, OnMoved, OnOKClick)
    STATE(isOver)
    void Started() override;
    void Update() override;
    void ShowNext();

    Ref<Game10Board> board;

private:
    void OnMoved();
    void OnOKClick();

    Ref<Object> hand;
    bool isOver = false;
};

class Game10Step : public BaseTeachingStep {
protected:
    Game10Teaching& Tutorial() const { return static_cast<Game10Teaching&>(*teaching); }
};

// They stand on the shelf.
class Game10Step1 : public Game10Step {
public:
    void Started() override;
};

// They go, and come back below.
class Game10Step2 : public Game10Step {
public:
    void Started() override;
};

// One of them is put back.
class Game10Step3 : public Game10Step {
public:
    FIELDS(voice, item)
    void Started() override;
    void Update() override;

private:
    std::string voice;
    int item = 0;
};

class Game10Step4 : public Game10Step3 { };

// It is submitted.
class Game10Step5 : public Game10Step {
public:
    void Started() override;
};
