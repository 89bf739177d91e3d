#pragma once
#include "games/game31/Game31Card.h"
#include "games/teaching/Teaching.h"
#include "games/teaching/TeachingStep.h"

// Two apples and two bananas, face down
class Game31Teaching : public Teaching {
public:
    FIELDS(cards, group, shade)
    void AwakeImpl() override;

    std::vector<Ref<Game31Card>> cards;
    Game31Group group;
    Ref<Object> shade; // over the cards that are not meant
};

// Some cards are shown, and the child turns them.
class Game31Step : public TeachingStep {
public:
    FIELDS(line, cards, hands, toTurnBack, isPair)
    METHODS(LetTap, Turn)
    void OnEnableImpl() override;

private:
    void LetTap();
    Routine Turn(int index);

    int line = 0; // what is said
    std::vector<Ref<Game31Card>> cards, toTurnBack;
    std::vector<Ref<Object>> hands; // one for each card
    bool isPair = false;            // They vanish.
};
