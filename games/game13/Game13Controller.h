#pragma once
#include "stage/Fields.h"
#include <vector>

// Who is on the cards, and behind which of them a star hides
class Game13Controller {
public:
    static constexpr int friends = 8;
    struct Card {
        FIELDS(icon, isTarget)
        int icon = 0; // from 0
        bool isTarget = false;
    };

    // Behind no two cards of the same friend are stars, as long as there are friends enough; each of 16 cards has a
    // twin without one.
    static std::vector<Card> Deal(int cards, int targets);
};
