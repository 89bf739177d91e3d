#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"

struct Game12Round {
    FIELDS(roundId, clickCount, rightClickCountAtLeast, targetNumber)
    int roundId = 0;
    int clickCount = 0;             // so many right taps, and the next wave comes
    int rightClickCountAtLeast = 0; // so many animals in it were not tapped yet
    int targetNumber = 0;           // right taps of the whole round
    int Target() const { return targetNumber; }
};

// An animal on the beach. Animals and places are numbers.
struct Game12Guest {
    FIELDS(place, animal, isClick)
    int place = 0, animal = 0;
    bool isClick = false; // was tapped before: now or in an earlier wave
};

// Each animal may be tapped once. Every wave brings one more than the last: some that were tapped, some that were not.
class Game12Controller {
public:
    FIELDS(guests, round, places, clickNum, usedSps, noUseSps)
    METHODS(FirstRefresh, Refresh, OnClick, IsWaveOver, SetSp)
    void FirstRefresh(const Game12Round& round, int animals, int places);
    void Refresh();          // the next wave
    bool OnClick(int place); // tells whether that was right

    bool IsWaveOver() const { return clickNum >= round.clickCount; }
    std::vector<Game12Guest> guests; // who is there; those that were tapped in earlier waves come first

private:
    void SetSp(int old, int fresh);

    Game12Round round;
    int places = 0, clickNum = 0;
    std::vector<int> usedSps, noUseSps; // who is not on the beach: tapped before, and not
};
