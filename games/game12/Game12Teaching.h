#pragma once
#include "games/game12/Game12MapManager.h"
#include "games/teaching/BaseTeachingStep.h"

// Both tutorials are waves of a few animals, each of which comes back to its own place.
class Game12Teaching : public BaseTeaching {
public:
    FIELDS(map, places)
    STATE(tapped)
    Ref<Game12MapManager> map;
    std::vector<int> places; // by animal
    std::vector<int> tapped; // animals
};

class Game12Step : public BaseTeachingStep {
public:
    FIELDS(voice, from, to, taps, hand)
    METHODS(LetTap, OnClick, RollOn)
    void Started() override;

private:
    Ref<Game12Teaching> Tutorial() const { return teaching->Find<Game12Teaching>(); }
    void LetTap();
    void OnClick(int place);
    void RollOn();
    Ref<Object> NextPiece() override;

    std::string voice;
    int from = 0, to = 0; // animals that are there: the last one is not among them
    int taps = 0;         // so many that were not tapped yet are looked for; 0: The child only listens.
    Ref<Object> hand;     // shows the first of them
};
