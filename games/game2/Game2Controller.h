#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <array>

enum class Game2Side { Left, Right };
CHOICES(Game2Side, Left, Right)

struct Game2Round {
    FIELDS(roundId, targetNumber, elementShapeCount, elementCount, exchangeTimeRange, exchangeReductionTime)
    int roundId = 0, targetNumber = 0;
    int elementShapeCount = 0;          // so many of a family are chosen from
    int elementCount = 0;               // who live in both houses together
    std::vector<int> exchangeTimeRange; // seconds until neighbours swap: at first, and in the end; −1: never
    int exchangeReductionTime = 0;      // so much sooner each time
    int Target() const { return targetNumber; }
};

// Who lives in which house, and who looks for its home. Shapes are numbers in their family.
class Game2Controller {
public:
    FIELDS(family, centre, houses)
    METHODS(NewBoard, NewCentre, Exchange, Home, LivingIn, Family, Centre)
    void NewBoard(const Game2Round& round, const std::vector<int>& familySizes);
    void NewCentre(); // another one that looks for its home
    void Exchange();  // Neighbours swap houses.

    Game2Side Home() const; // of the one in the centre
    const std::vector<int>& LivingIn(Game2Side side) const { return houses[size_t(side)]; }
    int Family() const { return family; }
    int Centre() const { return centre; }

private:
    std::array<std::vector<int>, 2> houses;
    int family = 0, centre = 0;
};
