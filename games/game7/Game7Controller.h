#pragma once
#include "stage/Fields.h"
#include "stage/Script.h"
#include <vector>

struct Game7Round { // what a line of tables/levels.txt says of its board
    FIELDS(roundId, palaceCount, knownCount, isGroup, steps)
    int roundId = 0;
    int palaceCount = 0;  // so many rows, columns, colours and numerals
    int knownCount = 0;   // cells that are filled at first, or more when one could not tell the others
    bool isGroup = false; // The colours are crooked.
    int steps = 1;        // 1: each gap can be told at once; 2: some only when others are filled
    int Target() const { return 1; }
};

// A board on which every row, column and colour holds each numeral once. Cells are counted row by row.
class Game7Controller {
public:
    FIELDS(palaceNum, groupIndex, answerNum, inputNum)
    METHODS(CreateGame, Place, Count, IsBeside, IsClash, IsWon, Completed, Next)
    STATE(isInnate)

    void CreateGame(const Game7Round& round, bool isWinding = false);
    void Place(std::vector<int> colors, std::vector<int> numerals, const std::vector<int>& gaps); // a certain board

    int Count() const { return palaceNum * palaceNum; }
    bool IsBeside(int cell, int other) const; // in its row, column or colour
    bool IsClash(int cell) const;             // Another one there has the same numeral.
    bool IsWon() const;
    std::vector<int> Completed(int cell) const; // the cells of its row, column and colour, if these are full and right
    int Next() const;                           // a cell that can be told, or one that clashes; −1: none

    int palaceNum = 0;
    std::vector<int> groupIndex;          // the colour of each cell
    std::vector<int> answerNum, inputNum; // what belongs there, and what stands there; 0: nothing
    std::vector<bool> isInnate;           // It was filled at first, and stays.

private:
    void CreatePalace();
    bool CreateRandomGroup(bool isWinding);
    bool Fill(int cell, int& patience);
    int Company(int cell) const;
    void DeletePartData(const Game7Round& round);
    int Steps() const;
    bool Fits(const std::vector<int>& numerals, int cell, int numeral) const;
};
