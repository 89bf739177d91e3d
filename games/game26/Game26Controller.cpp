#include "games/game26/Game26Controller.h"
#include "stage/HotFix.h"
#include "utils/Json.h"
#include <algorithm>
#include <bitset>
#include <cmath>
#include <stdexcept>
#include <utility>

// In the table stands the middle of a block.
static Game26Controller::Chess ReadChess(const Json& block)
{
    const int width = block.TryGetInt("Width", 1), height = block.TryGetInt("Height", 1);
    if (std::min(width, height) != 1 || std::max(width, height) < 2 || std::max(width, height) > 3)
        throw std::invalid_argument("宽高数据非法。");
    const auto first = [&](std::string_view middle, int length) {
        return int(std::round(block.TryGetFloat(middle, 0) - float(length - 1) / 2));
    };
    return { first("RowIndex", height), first("ColumnIndex", width), width, height };
}

void Game26Controller::Load(const Json& puzzle, int columns)
{
    std::vector<Chess> blocks { ReadChess(puzzle["TargetChess"]) };
    for (const Json& block : puzzle["OtherChesses"].Rows())
        blocks.push_back(ReadChess(block));
    const Json& gate = puzzle["Exit"];
    Load(puzzle.TryGetInt("MapLength", 0), columns, { gate.TryGetInt("RowIndex", 0), gate.TryGetInt("ColumnIndex", 0) },
        std::move(blocks));
}

void Game26Controller::Load(int rows, int columns, Cell cell, std::vector<Chess> blocks)
{
    RowCount = rows;
    ColumnCount = columns;
    exit = cell;
    chesses = std::move(blocks);
    stepsLeft.clear();
    outwards = exit.row == 0             ? Cell { -1, 0 }
        : exit.row == RowCount - 1       ? Cell { 1, 0 }
        : exit.column == 0               ? Cell { 0, -1 }
        : exit.column == ColumnCount - 1 ? Cell { 0, 1 }
                                         : Cell {};
    if (outwards.row == 0 && outwards.column == 0)
        throw std::invalid_argument("距离出口最近的地图块的位置不在边缘。");
}

bool Game26Controller::IsFree(Cell cell) const
{
    HOTFIX(cell);
    return cell.row >= 0 && cell.row < RowCount && cell.column >= 0 && cell.column < ColumnCount
        && std::ranges::none_of(chesses, [&](const Chess& chess) {
               return cell.row >= chess.row && cell.row < chess.row + chess.height && cell.column >= chess.column
                   && cell.column < chess.column + chess.width;
           });
}

Game26Controller::Range Game26Controller::RangeOf(int index) const
{
    HOTFIX(index);
    const Chess& chess = chesses.at(index);
    const int right = chess.IsLeftRight(), down = !right;
    Range range;
    while (IsFree({ chess.row + down * (range.least - 1), chess.column + right * (range.least - 1) }))
        --range.least;
    while (
        IsFree({ chess.row + down * (chess.height + range.most), chess.column + right * (chess.width + range.most) }))
        ++range.most;
    return range;
}

void Game26Controller::Move(int index, int by)
{
    HOTFIX(index, by);
    Chess& chess = chesses.at(index);
    (chess.IsLeftRight() ? chess.column : chess.row) += by;
}

bool Game26Controller::CanLeave() const
{
    HOTFIX();
    const Chess& chess = chesses.front();
    if (chess.IsLeftRight() != (outwards.column != 0))
        return false;
    const Range range = RangeOf(0);
    const int along = chess.IsLeftRight() ? chess.column : chess.row;
    const int length = std::max(chess.width, chess.height), end = chess.IsLeftRight() ? ColumnCount : RowCount;
    return outwards.row + outwards.column < 0 ? along + range.least == 0 : along + range.most + length == end;
}

// ---- Thinking ahead ----

static constexpr int bits = 3; // for the place of a block on its way

Game26Controller::State Game26Controller::CodeAfter(Step step) const
{
    State state = State(step.by) << bits * step.chess;
    for (size_t i = 0; i < chesses.size(); ++i)
        state += State(chesses[i].IsLeftRight() ? chesses[i].column : chesses[i].row) << bits * i;
    return state;
}

std::vector<Game26Controller::Step> Game26Controller::AllSteps() const
{
    HOTFIX();
    std::vector<Step> steps;
    for (int i = 0; i < int(chesses.size()); ++i) {
        const Range range = RangeOf(i);
        for (int by = range.least; by <= range.most; ++by)
            if (by != 0)
                steps.push_back({ i, by });
    }
    return steps;
}

using Cells = std::bitset<81>;

// The cells that a block covers at each place on its way
static std::vector<Cells> PlacesOf(const Game26Controller::Chess& chess, int rows, int columns)
{
    const int length = std::max(chess.width, chess.height), end = chess.IsLeftRight() ? columns : rows;
    std::vector<Cells> places;
    for (int at = 0; at + length <= end; ++at) {
        Cells& cells = places.emplace_back();
        for (int i = at; i < at + length; ++i)
            cells.set(size_t(chess.IsLeftRight() ? chess.row * columns + i : i * columns + chess.column));
    }
    return places;
}

// Only as far as the nearest way out: on a board with much room there are too many positions to see all of them.
int Game26Controller::StepsLeftFrom(State start) const
{
    if (const auto known = stepsLeft.find(start); known != stepsLeft.end())
        return known->second;
    const int count = int(chesses.size());
    std::vector<std::vector<Cells>> places;
    for (const Chess& chess : chesses)
        places.push_back(PlacesOf(chess, RowCount, ColumnCount));
    const bool fitsGate = chesses.front().IsLeftRight() == (outwards.column != 0);
    const int gate = !fitsGate ? -1 : outwards.row + outwards.column < 0 ? 0 : int(places.front().size()) - 1;

    std::unordered_map<State, State> before { { start, start } };
    std::vector<State> seen { start };
    for (size_t next = 0; next < seen.size(); ++next) {
        const State here = seen[next];
        const auto placeOf = [here](int chess) { return int(here >> bits * chess & ((1 << bits) - 1)); };
        Cells taken;
        for (int i = 0; i < count; ++i)
            taken |= places[i].at(size_t(placeOf(i)));
        for (int i = 0; i < count; ++i) {
            const int at = placeOf(i);
            const Cells others = taken & ~places[i][at];
            for (const int way : { -1, 1 })
                for (int to = at; to >= 0 && to < std::ssize(places[i]) && (places[i][to] & others).none(); to += way) {
                    if (i == 0 && to == gate) {
                        int steps = 0;
                        for (State back = here; back != start; back = before[back])
                            stepsLeft[back] = steps++;
                        return stepsLeft[start] = steps;
                    }
                    const State there = here + (State(to - at) << bits * i);
                    if (before.try_emplace(there, here).second)
                        seen.push_back(there);
                }
        }
    }
    for (const State shut : seen)
        stepsLeft[shut] = -1;
    return -1;
}

int Game26Controller::StepsLeft() const
{
    HOTFIX();
    return StepsLeftFrom(CodeAfter({}));
}

int Game26Controller::StepsLeftAfter(Step step) const
{
    HOTFIX(step);
    return StepsLeftFrom(CodeAfter(step));
}

Game26Controller::Step Game26Controller::Next() const
{
    HOTFIX();
    const int now = StepsLeft();
    for (const Step step : AllSteps())
        if (const auto then = stepsLeft.find(CodeAfter(step)); then != stepsLeft.end() && then->second == now - 1)
            return step;
    return {};
}
