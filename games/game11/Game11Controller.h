#pragma once
#include "stage/Script.h"
#include <vector>

// A sequence of numbers lies on the cards, in random places. They are tapped in its order.
class Game11Controller {
public:
    FIELDS(numbers, next, last, step, right, isDone)
    METHODS(Deal, Tap, Next, IsDone, Progress)
    static constexpr int none = -1;

    void Deal(int cards, int startingNumber, int eequidiffer);
    bool Tap(int card); // tells whether it was this card's turn
    int Next() const;   // the card whose turn it is; none: all are done
    bool IsDone() const { return isDone; }
    float Progress() const { return float(right) / float(numbers.size()); }

    std::vector<int> numbers; // of the cards

private:
    int next = 0, last = 0, step = 1; // of the sequence
    int right = 0;                    // cards
    bool isDone = false;
};
