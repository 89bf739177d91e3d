#include "games/game26/Game26Controller.h"
#include "stage/HotFix.h"
#include "utils/Json.h"
#include <algorithm>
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
    const int up = exit.row == 0 ? -1 : exit.row == RowCount - 1;
    const int left = exit.column == 0 ? -1 : exit.column == ColumnCount - 1;
    // In a corner it leaves as it lies.
    outwards = up && !(left && !chesses.empty() && chesses.front().IsLeftRight()) ? Cell { up, 0 } : Cell { 0, left };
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

Game26Controller::State Game26Controller::CodeAfter(Step step) const
{
    State state;
    for (const Chess& chess : chesses)
        state += char(chess.IsLeftRight() ? chess.column : chess.row);
    state.at(size_t(step.chess)) += char(step.by);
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

// Whether this block lies between the first one and the gate
bool Game26Controller::IsInTheWay(const State& state, size_t block) const
{
    const Chess &first = chesses.front(), &chess = chesses[block];
    const int lane = first.IsLeftRight() ? first.row : first.column, at = state[block];
    const bool isAlong = chess.IsLeftRight() == first.IsLeftRight();
    const int line = chess.IsLeftRight() ? chess.row : chess.column, length = std::max(chess.width, chess.height);
    if (isAlong ? line != lane : lane < at || lane >= at + length)
        return false;
    const int place = isAlong ? at : line;
    return (place - state[0]) * (outwards.row + outwards.column) > 0;
}

int Game26Controller::StepsLeftFrom(const State& start) const
{
    if (const auto known = stepsLeft.find(start); known != stepsLeft.end())
        return known->second;
    if (chesses.front().IsLeftRight() == (outwards.column != 0))
        for (const int weight : { 1, 5 }) // The shortest way; on a large board with much room any good one.
            if (const std::optional<int> steps = FindWay(start, weight))
                return *steps;
    return stepsLeft[start] = -1;
}

// Each block that lies before the gate must move at least once: so a way is first looked for where the fewest do, and
// only as far as the nearest one. With a higher weight for them it is found sooner, but may be longer. Nothing: there
// are too many positions to see.
std::optional<int> Game26Controller::FindWay(const State& start, int weight) const
{
    struct Seen {
        State state;
        int before, steps; // the position that it came from, and how many steps it took
    };
    constexpr size_t patience = 30000;
    std::vector<Seen> seen;
    std::unordered_map<State, int> places; // of each position in `seen`
    std::vector<std::vector<int>> open;    // by how near they seem
    size_t nearest = 0;
    const auto add = [&](const State& state, int before, int steps) {
        const auto [known, isNew] = places.try_emplace(state, int(seen.size()));
        if (!isNew && seen[size_t(known->second)].steps <= steps)
            return;
        known->second = int(seen.size());
        int inTheWay = 0;
        for (size_t i = 1; i < state.size(); ++i)
            inTheWay += IsInTheWay(state, i);
        const size_t far = size_t(steps + weight * inTheWay);
        nearest = std::min(nearest, far);
        open.resize(std::max(open.size(), far + 1));
        open[far].push_back(int(seen.size()));
        seen.push_back({ state, before, steps });
    };
    const auto cellOf = [this](const Chess& chess, int at) {
        return size_t(chess.IsLeftRight() ? chess.row * ColumnCount + at : at * ColumnCount + chess.column);
    };

    add(start, -1, 0);
    while (nearest < open.size()) {
        if (open[nearest].empty()) {
            ++nearest;
            continue;
        }
        const int number = open[nearest].back();
        const Seen here = seen[size_t(number)];
        open[nearest].pop_back();
        if (places[here.state] != number)
            continue;                        // There was a shorter way to it.
        if (size_t(here.steps) == nearest) { // Nothing is in the way.
            for (int back = number; back >= 0; back = seen[size_t(back)].before)
                stepsLeft[seen[size_t(back)].state] = here.steps - seen[size_t(back)].steps;
            return here.steps;
        }
        if (seen.size() > patience)
            return {};
        std::vector<bool> taken(size_t(RowCount * ColumnCount));
        for (size_t i = 0; i < chesses.size(); ++i)
            for (int k = 0; k < std::max(chesses[i].width, chesses[i].height); ++k)
                taken.at(cellOf(chesses[i], here.state[i] + k)) = true;
        for (size_t i = 0; i < chesses.size(); ++i) {
            const Chess& chess = chesses[i];
            const int length = std::max(chess.width, chess.height), end = chess.IsLeftRight() ? ColumnCount : RowCount;
            for (const int way : { -1, 1 }) {
                State there = here.state;
                const auto next = [&] { return way < 0 ? there[i] - 1 : there[i] + length; };
                while (next() >= 0 && next() < end && !taken[cellOf(chess, next())]) {
                    there[i] += char(way);
                    add(there, number, here.steps + 1);
                }
            }
        }
    }
    for (const Seen& shut : seen)
        stepsLeft[shut.state] = -1;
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
