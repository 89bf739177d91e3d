#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include "utils/Json.h"

struct Game29Round {
    FIELDS(RoundId, MapConfigId)
    int RoundId = 0;     // also the place of its board in Game29MapDataConfig, from 1 on
    int MapConfigId = 0; // the place of its size in Game29MapSizeConfig
    int Target() const { return 1; }
};

struct Game29ItemModel { // a row of Game29MapDataConfig: cells are told row by row
    FIELDS(row, rank, isStart, isShow)
    int row = 1, rank = 0;            // cells in a row, and rows
    std::vector<int> isStart, isShow; // 1: the creature wakes here; there is a leaf
};

// One stroke from the start has to go over all leaves, and over none twice.
class Game29Controller {
public:
    FIELDS(selectItems, start, board)
    METHODS(Down, Enter, IsShown, IsWon, IsStuck, Rest, Next, AreNeighbors)
    Game29Controller() = default;
    explicit Game29Controller(const Json& board);

    // A finger touches a cell, or comes to it; they tell whether the stroke is another one.
    bool Down(int cell); // The stroke begins, or goes on from here.
    bool Enter(int cell);

    bool IsShown(int cell) const { return board.isShow.at(cell); }
    bool IsWon() const;
    bool IsStuck() const;          // There are leaves left, but none beside the head.
    std::vector<int> Rest() const; // how the stroke can go on to the end; none: it has to go back first
    int Next() const;              // the cell to touch now
    bool AreNeighbors(int one, int other) const;

    Game29ItemModel board;
    int start = none;
    std::vector<int> selectItems; // the stroke; its last cell is the head

    static constexpr int none = -1;

private:
    bool Finish(std::vector<int>& way, int& patience, bool beginsInCorners) const;
    bool IsDeadEnd(const std::vector<int>& way) const;
    std::vector<int> FreeBeside(const std::vector<int>& way) const;
};
