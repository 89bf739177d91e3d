#pragma once
#include "content/Table.h"
#include "stage/Script.h"
#include <string>
#include <vector>

std::string Game33ColorName(std::string text); // "ff9a12" is the same colour as "FF9A12".

// A picture of square cells, row by row. A colour stands as "FF9A12".
struct Game33ItemModel {
    FIELDS(mapDateId, row, rank, isShow, itemType)
    int mapDateId = 0, row = 0, rank = 0; // rows and columns
    std::vector<int> isShow;              // 0: outside of the picture
    std::vector<std::string> itemType;    // their colours; white ones are outside, too

    int Count() const { return row * rank; }
    bool IsShown(int cell) const;
    bool HasCellsOf(const Game33ItemModel& other) const;

    static Game33ItemModel Of(const Json& row);
    Json AsJson() const;
};

// One picture while it is painted. A stroke colours only what had the same colour as its first cell at the very
// beginning: small fingers slip, and eyes stay eyes.
class Game33Painting {
public:
    FIELDS(now, atFirst)
    METHODS(Show, Picture, IsShown, IsWaiting, IsSameArea, IsAreaDone, IsDone, Begin, Paint, End, Drop, IsOpen, Undo,
        Clear, Steps)
    STATE(below, steps, stroke, color)
    void Show(Game33ItemModel asLeft, Game33ItemModel atFirst);
    const Game33ItemModel& Picture() const { return now; }
    bool IsShown(int cell) const { return atFirst.IsShown(cell); }
    bool IsWaiting(int cell) const { return now.itemType.at(cell) == atFirst.itemType.at(cell); }
    bool IsSameArea(int one, int other) const;
    bool IsAreaDone(int cell) const; // Nothing in the area of this cell waits to be painted.
    bool IsDone() const;

    void Begin(int cell, std::string color);
    bool Paint(int cell); // whether the stroke takes it in
    void End(bool isTap); // A tap counts as two steps.
    void Drop();          // It was no stroke.
    bool IsOpen() const { return !color.empty(); }

    void Undo();
    void Clear();
    int Steps() const { return int(steps.size()); }

private:
    struct Step {
        FIELDS(cells, color)
        std::vector<int> cells;
        std::string color;
    };
    void TakeBack(const Step& step); // to what lay below it

    Game33ItemModel now, atFirst;
    std::vector<std::string> below; // under all steps
    std::vector<Step> steps;
    std::vector<int> stroke;
    std::string color; // of the stroke; none: there is none
};
