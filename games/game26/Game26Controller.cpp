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

Game26Controller::State Game26Controller::Code() const
{
    State state = 0;
    for (const Chess& chess : chesses)
        state = state << 3 | State(chess.IsLeftRight() ? chess.column : chess.row);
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

// From where the blocks are now to all that can be reached, and from there back to here, since each step can be undone
void Game26Controller::Learn() const
{
    std::unordered_map<State, std::vector<State>> neighbours;
    std::vector<State> level, next;
    std::vector<std::vector<Chess>> open { chesses };
    Game26Controller board = With(chesses);
    neighbours[Code()];
    while (!open.empty()) {
        board.chesses = std::move(open.back());
        open.pop_back();
        const State here = board.Code();
        if (board.CanLeave()) {
            stepsLeft[here] = 0;
            level.push_back(here);
        }
        for (const Step step : board.AllSteps()) {
            board.Move(step.chess, step.by);
            const State there = board.Code();
            if (neighbours.try_emplace(there).second)
                open.push_back(board.chesses);
            neighbours[there].push_back(here);
            board.Move(step.chess, -step.by);
        }
    }
    for (int steps = 1; !level.empty(); ++steps) {
        for (const State reached : level)
            for (const State before : neighbours[reached])
                if (stepsLeft.try_emplace(before, steps).second)
                    next.push_back(before);
        level = std::exchange(next, {});
    }
    stepsLeft.try_emplace(Code(), -1);
}

Game26Controller Game26Controller::With(std::vector<Chess> blocks) const
{
    Game26Controller board;
    board.Load(RowCount, ColumnCount, exit, std::move(blocks));
    return board;
}

int Game26Controller::StepsLeft() const
{
    HOTFIX();
    if (!stepsLeft.contains(Code()))
        Learn();
    return stepsLeft.at(Code());
}

int Game26Controller::StepsLeftAfter(Step step) const
{
    HOTFIX(step);
    StepsLeft();
    Game26Controller board = With(chesses);
    board.Move(step.chess, step.by);
    return stepsLeft.at(board.Code());
}

Game26Controller::Step Game26Controller::Next() const
{
    HOTFIX();
    const int now = StepsLeft();
    for (const Step step : AllSteps())
        if (now > 0 && StepsLeftAfter(step) == now - 1)
            return step;
    return {};
}
