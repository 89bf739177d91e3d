#pragma once
#include <vector>

// How the board turns, as the levels number it
enum class Game5MapFlipType { None, HorizontalFlip, VerticalFlip, ClockwiseRotate, AnticlockwiseRotate };

// Who is on the cards, behind which of them a star hides, and how the board turns then.
class Game13Controller {
public:
    static constexpr int friends = 8;
    struct Card {
        int icon = 0; // from 0
        bool isTarget = false;
    };

    // Behind no two cards of the same friend are stars, as long as there are friends enough; each of 16 cards has a
    // twin without one.
    static std::vector<Card> Deal(int cards, int targets);

    // At random, or as `modes` follow each other; the first turn takes the second of them. None when there is one
    // among them that is no turn.
    static std::vector<Game5MapFlipType> Turns(const std::vector<int>& modes, int count, bool isRandom);
};
