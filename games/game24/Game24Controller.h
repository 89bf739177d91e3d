#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"

struct Game24Round {
    FIELDS(RoundId, MapConfigId, ItemCount, HiddenItemCount, RotationList)
    int RoundId = 0;
    int MapConfigId = 0;                   // the place of its board in Game24MapSizeConfig, from 1 on
    int ItemCount = 0;                     // pictures on the board,
    int HiddenItemCount = 0;               // and how many of them are lost
    std::vector<float> RotationList { 0 }; // in degrees; the board begins with the last one and stops at the first one

    static constexpr int pictures = 9; // in a set
    Game24Round Possible(int cells) const;
    bool operator==(const Game24Round&) const = default;
    int Target() const { return Possible(pictures).HiddenItemCount; }
};

// Which picture lies where, and which of them are lost.
class Game24Controller {
public:
    FIELDS(Grid, hidden)
    METHODS(RandomValues, Find, IsEmpty, IsOver)
    void RandomValues(const Game24Round& round, int cells);

    bool Find(int cell); // whether a lost picture was there
    bool IsEmpty(int cell) const { return Grid.at(cell) == none; }
    bool IsOver() const { return hidden.empty(); }

    static constexpr int none = -1;
    std::vector<int> Grid;   // the picture in each cell, row by row
    std::vector<int> hidden; // cells whose pictures are still to be found
};
