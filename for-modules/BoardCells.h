/*
 * Answers which cells of a rectangular board touch each other, and offers the answers to modules
 * under common names. Everything rests on Next, which takes one step and says whether a cell is
 * there. Around collects its results, FindWay searches them for a given neighbour, and WayTo and
 * NameOfWay differ in what they do if there is none. The macro at the end makes one table entry
 * for each question and evaluates CELLS anew in every call.
 */
#pragma once
#include "stage/Script.h"
#include "utils/Linq.h"
#include <algorithm>
#include <array>
#include <optional>
#include <stdexcept>
#include <vector>

enum class BoardWay { Up, Left, Down, Right };
// Listed in the order of the enum, since NameOfWay uses the number of a way as the index of its
// name.
CHOICES(BoardWay, Up, Left, Down, Right)

// What lies beside what on a board, for the modules of games. Cells are counted row by row, from 0.
struct BoardCells {
    int rows = 0, columns = 0;
    // Asked only about cells within the rectangle, and only about where a step leads, not where it
    // starts.
    std::function<bool(int cell)> isThere = nullptr; // without it, all are

    std::optional<int> Next(int cell, BoardWay way) const // none: The board ends there.
    {
        // Also protects the division below: a board without columns has no valid cell, so it
        // throws here.
        if (cell < 0 || cell >= rows * columns)
            throw std::out_of_range("the board has no cell " + std::to_string(cell));
        const int row = cell / columns + (way == BoardWay::Down) - (way == BoardWay::Up);
        const int column = cell % columns + (way == BoardWay::Right) - (way == BoardWay::Left);
        const int next = row * columns + column;
        // Row and column are tested apart because the cell number alone would run on into the next
        // row. With 4 columns, going right from cell 3 gives column 4 and so none, though cell 4
        // exists.
        if (row < 0 || row >= rows || column < 0 || column >= columns || (isThere && !isThere(next)))
            return {};
        return next;
    }
    std::vector<int> Around(int cell) const
    {
        std::vector<int> around;
        // The result follows the order of ways: on 3 rows of 4, cell 5 gives 1, 4, 9, 6.
        for (const BoardWay way : ways)
            if (const std::optional<int> next = Next(cell, way))
                around.push_back(*next);
        return around;
    }
    BoardWay WayTo(int from, int to) const
    {
        if (const auto way = FindWay(from, to); way != ways.end())
            return *way;
        throw std::invalid_argument("these two are no neighbours");
    }
    std::string NameOfWay(int from, int to) const // "Default": They are no neighbours.
    {
        const auto way = FindWay(from, to);
        return std::string(way == ways.end() ? "Default" : Value<BoardWay>::names[int(*way)]);
    }
    bool AreJoined(const std::vector<int>& cells) const // from neighbour to neighbour; throws for a single one
    {
        Linq::CheckHas(int(cells.size()), 2);
        // Only cells next to each other in the list are compared, so a path may return to a cell:
        // 5, 6, 5 is joined.
        for (size_t i = 1; i < cells.size(); ++i)
            if (!std::ranges::count(Around(cells[i - 1]), cells[i]))
                return false;
        return true;
    }

private:
    // Stands before FindWay because that takes its return type from it. Being static, it also
    // keeps the iterators valid after the call.
    static constexpr std::array ways { BoardWay::Up, BoardWay::Left, BoardWay::Down, BoardWay::Right };
    decltype(ways)::const_iterator FindWay(int from, int to) const
    {
        // A step that leads nowhere is an empty optional, which equals no number. An impossible
        // from throws in Next, while an impossible to is simply not found.
        return std::ranges::find_if(ways, [&](BoardWay one) { return Next(from, one) == to; });
    }
};

// The same words for each board: `CELLS` are those of `game`.
#define BOARD_NAMES(CLASS, CELLS)                                                                                      \
    { #CLASS ".Up", [](Ref<CLASS> game, int cell) { return (CELLS).Next(cell, BoardWay::Up); } },                      \
        { #CLASS ".Left", [](Ref<CLASS> game, int cell) { return (CELLS).Next(cell, BoardWay::Left); } },              \
        { #CLASS ".Down", [](Ref<CLASS> game, int cell) { return (CELLS).Next(cell, BoardWay::Down); } },              \
        { #CLASS ".Right", [](Ref<CLASS> game, int cell) { return (CELLS).Next(cell, BoardWay::Right); } },            \
        { #CLASS ".GetNeighbors", [](Ref<CLASS> game, int cell) { return (CELLS).Around(cell); } },                    \
        { #CLASS ".GetAllNeighbors", [](Ref<CLASS> game, int cell) { return (CELLS).Around(cell); } },                 \
        { #CLASS ".GetNeighbor", [](Ref<CLASS> game, int cell, BoardWay way) { return (CELLS).Next(cell, way); } },    \
        { #CLASS ".GetDirection", [](Ref<CLASS> game, int from, int to) { return (CELLS).WayTo(from, to); } },         \
    {                                                                                                                  \
#CLASS ".WhichNeighbor", [](Ref <CLASS> game, int from, int to) { return (CELLS).NameOfWay(from, to); }        \
    }
