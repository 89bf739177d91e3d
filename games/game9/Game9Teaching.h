#pragma once
#include "games/game9/Game9Lane.h"
#include "games/teaching/BaseTeachingStep.h"

// Nine cards, of which one is looked for.
class Game9Teaching : public BaseTeaching {
public:
    FIELDS(cardTemplate, cardContainer, hint, wanted)
    void Created() override;

    Ref<Game9Card> cardTemplate;
    Ref<Object> cardContainer;
    Ref<Game9Hint> hint;
    Ref<Game9Card> wanted; // once they lie there
};

class Game9Step1 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game9Step2 : public BaseTeachingStep {
public:
    void Started() override;
};

class Game9Step3 : public BaseTeachingStep {
public:
    void Started() override;
};

// The child taps the card, and then catches three like it.
class Game9Step4 : public BaseTeachingStep {
public:
    FIELDS(intro, place, lane)
    METHODS(Begin, OnDown)
    STATE(caught)
    void Started() override;

private:
    void Begin();
    void OnDown(Ref<Game9Card> card);
    Ref<Object> NextPiece() override;

    Ref<Object> intro, place; // what is seen before the cards come; where the card stands in it
    Ref<Game9Lane> lane;
    int caught = 0;
};
