#pragma once
#include "games/game38/Game38ShopList.h"
#include "games/teaching/BaseTeachingStep.h"

// Two ice creams are wanted; the tutorial's steps share the stall.
class Game38Teaching : public BaseTeaching {
public:
    FIELDS(board, shopList, checkButton, finger, wanted)
    METHODS(Point)
    STATE(rules)
    void Created() override;
    void Point(Ref<Object> at);

    Ref<Game38Board> board;
    Ref<Game38ShopList> shopList;
    Ref<Object> checkButton, finger;
    int wanted = 0; // its place on the shelves
    Game38Controller rules;
};

class Game38Step : public BaseTeachingStep {
protected:
    Game38Teaching& Shared() const { return static_cast<Game38Teaching&>(*teaching); }
    void LetTap(Ref<Object> at); // which the hand shows
};

class Game38Step1 : public Game38Step {
public:
    void Started() override;
};

// The list is heard, and bought.
class Game38Step2 : public Game38Step {
public:
    METHODS(SayList, OnPicked)

    void Started() override;

private:
    Routine SayList();
    void SayAgain() override;
    void OnPicked();
};

// One too many goes back.
class Game38Step3 : public Game38Step {
public:
    void Started() override;
};

// The basket is checked.
class Game38Step4 : public Game38Step {
public:
    METHODS(Check)

    void Started() override;

private:
    Routine Check();
};
