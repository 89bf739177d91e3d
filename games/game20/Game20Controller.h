#pragma once
#include "stage/Script.h"
#include <array>
#include <vector>

// Rings stand on three rods, and a ring may lie on a larger one only. When all are on one rod, it is won.
class Game20Controller {
public:
    FIELDS(rods)
    METHODS(GenerateRings, MoveRing, AllRingsOnOneRod, Next, MovesLeft)
    static constexpr int RodCount = 3;
    struct Move {
        FIELDS(from, to, ahead)
        int from = 0, to = 0;
        int ahead = 0; // so many moves must be seen to know it: until the largest ring of those that are not there is
    };

    void GenerateRings(int ringCount);
    bool MoveRing(int from, int to); // the highest one; tells whether it may lie there
    bool AllRingsOnOneRod() const;
    Move Next() const; // on the shortest way to the rod of the largest ring
    int MovesLeft() const;

    std::array<std::vector<int>, RodCount> rods; // their rings, from the lowest to the highest; 1 is the smallest

private:
    void Scatter(int ringCount);
};
