#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game28Round { // what a line of tables/levels.txt says of its wheel
    FIELDS(roundId, itemCount, patternedItemCount, isRefresh, showTime)
    int roundId = 0;
    int itemCount = 0;          // cabins
    int patternedItemCount = 0; // those in which somebody rides
    bool isRefresh = false;     // After a mistake all is dealt again; else the round is over.
    float showTime = 0;         // for which each cabin is open
    int Target() const { return patternedItemCount; }
};

// Who rides in which cabin, and who was sent to which.
class Game28Controller {
public:
    FIELDS(cards, pictures, current, allowed)
    METHODS(Deal, Current, Drop, RightCount, WrongCount)
    static constexpr int none = -1;

    struct Card {
        FIELDS(textureIndex, dropped, isCounted)
        METHODS(IsDropped, IsRight)
        int textureIndex = none; // who rides there
        int dropped = none;      // who was sent there
        bool isCounted = true;   // false: too much had gone wrong before
        bool IsDropped() const { return dropped != none; }
        bool IsRight() const { return IsDropped() && dropped == textureIndex; }
    };

    void Deal(const Game28Round& round, int textures);
    int Current() const { return current < int(pictures.size()) ? pictures[current] : none; }
    bool Drop(int card); // The current picture goes there, unless there is another one already.

    int RightCount() const;
    int WrongCount() const;

    std::vector<Card> cards;
    std::vector<int> pictures; // to be sent back, in this order
    int current = 0;           // of these
    int allowed = none;        // mistakes; what comes after one more does not count
};
