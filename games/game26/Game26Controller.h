#pragma once
#include "stage/Script.h"
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

class Json;

// Blocks on a board, each of which slides along its length, and a gate at the edge. One of them wants to leave through
// the gate. Rows are counted from above, columns from the left.
class Game26Controller {
public:
    FIELDS(RowCount, ColumnCount, exit, outwards, chesses)
    METHODS(RangeOf, Move, IsFree, CanLeave, StepsLeft, StepsLeftAfter, Next, AllSteps)
    struct Chess { // a block, by its upper left cell
        FIELDS(row, column, width, height)
        int row = 0, column = 0, width = 1, height = 2;
        bool IsLeftRight() const { return width > height; }
    };
    struct Cell {
        FIELDS(row, column)
        int row = 0, column = 0;
    };

    // The first block wants to leave. `exit` is the cell at the edge that is next to the gate. Throws when that is
    // none.
    void Load(const Json& puzzle, int columns); // a row of Game26DataConfig
    void Load(int rows, int columns, Cell exit, std::vector<Chess> blocks);

    int RowCount = 0, ColumnCount = 0;
    Cell exit;
    Cell outwards; // one step from there through the gate
    std::vector<Chess> chesses;

    struct Range {
        FIELDS(least, most)
        int least = 0, most = 0; // to the left or up: below 0
    };
    Range RangeOf(int chess) const; // by how many cells it can slide
    void Move(int chess, int by);
    bool IsFree(Cell cell) const;
    bool CanLeave() const; // The way of the first block is free.

    // ---- What a child that thinks ahead does ----
    struct Step {
        FIELDS(chess, by)
        int chess = 0, by = 0; // by 0: the way is free, and the first block leaves
    };
    int StepsLeft() const; // until the way is free; −1: never
    int StepsLeftAfter(Step step) const;
    Step Next() const;
    std::vector<Step> AllSteps() const; // that the blocks allow now

private:
    using State = std::string; // where each block is on its way
    State CodeAfter(Step step) const;
    bool IsInTheWay(const State& state, size_t block) const;
    int StepsLeftFrom(const State& start) const;
    std::optional<int> FindWay(const State& start, int weight) const;

    mutable std::unordered_map<State, int> stepsLeft; // from everywhere that was thought of on this board
};
