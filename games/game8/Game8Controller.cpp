#include "games/game8/Game8Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>
#include <numeric>
#include <set>
#include <stdexcept>
#include <utility>

using Line = Game8Controller::Line;

static bool Holds(const Line& line, int tile) { return std::ranges::find(line, tile) != line.end(); }

static void CutAfter(Line& line, int tile) { line.erase(std::ranges::find(line, tile) + 1, line.end()); }

// ---- The board ----

void Game8Controller::Place(int rows, int columns, std::vector<Line> pipes)
{
    HOTFIX(rows, columns, pipes);
    RowCount = rows;
    ColumnCount = columns;
    solution = std::move(pipes);
    Lines.assign(solution.size(), {});
    lanterns.assign(size_t(rows * columns), none);
    for (size_t color = 0; color < solution.size(); ++color)
        if (!solution[color].empty())
            lanterns.at(solution[color].front()) = lanterns.at(solution[color].back()) = int(color);
    Previous = none;
}

void Game8Controller::Press(int tile)
{
    HOTFIX(tile);
    Previous = tile;
}

int Game8Controller::Neighbor(int tile, Game8PositiveDirection to) const
{
    HOTFIX(tile, to);
    if (tile < 0 || tile >= RowCount * ColumnCount)
        return none;
    const int row = tile / ColumnCount, column = tile % ColumnCount;
    switch (to) {
    case Up:
        return row > 0 ? tile - ColumnCount : none;
    case Left:
        return column > 0 ? tile - 1 : none;
    case Down:
        return row + 1 < RowCount ? tile + ColumnCount : none;
    case Right:
        return column + 1 < ColumnCount ? tile + 1 : none;
    }
    return none;
}

void Game8Controller::GenerateFeasibleTileModels(int rows, int columns, const std::vector<int>& colors)
{
    HOTFIX(rows, columns, colors);
    std::vector<int> different = colors;
    std::ranges::sort(different);
    if (rows < 1 || columns < 1 || colors.empty() || rows * columns < 2 * std::ssize(colors) || different.front() < 0
        || std::ranges::adjacent_find(different) != different.end())
        throw std::invalid_argument("no board can have these lines");

    RowCount = rows;
    ColumnCount = columns;
    solution.assign(size_t(different.back()) + 1, {});
    constexpr int attempts = 20000; // Some thousand are enough, unless a single line has to fill a large board.
    int attempt = 0;
    while (attempt < attempts && !TryLines(colors))
        ++attempt;
    if (attempt == attempts)
        LayInRows(colors);
    Place(rows, columns, std::move(solution));
}

// Random walks over the empty tiles, which leave room for those that are still to come.
bool Game8Controller::TryLines(const std::vector<int>& colors)
{
    std::vector<bool> isEmpty(size_t(RowCount * ColumnCount), true);
    int empty = RowCount * ColumnCount, rest = int(colors.size());
    Line next;
    for (const int color : colors) {
        const int share = empty / rest--;
        Line& line = solution[color];
        line.clear();
        next.clear();
        for (int tile = 0; tile < std::ssize(isEmpty); ++tile)
            if (isEmpty[tile])
                next.push_back(tile);
        while (!next.empty()) {
            const int tile = Linq::Random(next);
            line.push_back(tile);
            isEmpty[tile] = false;
            --empty;
            if (rest > 0 && empty <= std::max(2 * rest, share * rest + Random::Below(rest)))
                break;
            next.clear();
            for (const Game8PositiveDirection to : { Up, Down, Left, Right })
                if (const int beside = Neighbor(tile, to); beside != none && isEmpty[beside])
                    next.push_back(beside);
        }
        // Lanterns side by side a child would simply join, and wonder why that is not enough.
        if (line.size() < 2 || (line.size() > 2 && AreNeighbors(line.front(), line.back())))
            return false;
    }
    return empty == 0;
}

// One way through all tiles, there and back, cut into pieces
void Game8Controller::LayInRows(const std::vector<int>& colors)
{
    Line way;
    for (int row = 0; row < RowCount; ++row)
        for (int column = 0; column < ColumnCount; ++column)
            way.push_back(row * ColumnCount + (row % 2 ? ColumnCount - 1 - column : column));
    std::vector<int> lengths(colors.size(), 2);
    for (size_t left = way.size() - 2 * colors.size(); left > 0; --left)
        ++Linq::Random(lengths);
    auto from = way.begin();
    for (size_t i = 0; i < colors.size(); from += lengths[i++])
        solution[colors[i]].assign(from, from + lengths[i]);
}

// ---- The finger ----

const Line* Game8Controller::Enter(int tile)
{
    HOTFIX(tile);
    if (Previous == none || Color(Previous) == none || !AreNeighbors(Previous, tile))
        return nullptr;
    const int from = std::exchange(Previous, tile), color = Color(from);
    Line& line = Lines.at(color);
    if (IsEndPoint(tile) && Color(tile) != color) // Another lantern ends nothing; from here its own pipe may begin.
        return nullptr;
    if (IsEndPoint(from)) {
        Erase(tile);
        line = { from, tile };
    } else if (IsEndPoint(tile)) {
        if (tile == line.front()) { // home again
            line.clear();
            return nullptr;
        }
        CutAfter(line, from);
        line.push_back(tile);
    } else if (IsCompleteLine(line)) {
        Erase(tile);
        line.clear();
    } else if (Color(tile) == color) { // back on its own way
        CutAfter(line, *std::ranges::find_first_of(line, std::array { from, tile }));
    } else {
        Erase(tile);
        CutAfter(line, from);
        line.push_back(tile);
    }
    if (!IsCompleteLine(line))
        return nullptr;
    Release(); // A finger that moves on a little too far does not undo it.
    return &line;
}

void Game8Controller::Release()
{
    HOTFIX();
    Previous = none;
}

// Cuts the pipe before this tile; a finished one goes as a whole.
void Game8Controller::Erase(int tile)
{
    HOTFIX(tile);
    if (IsEndPoint(tile) && !Holds(Lines.at(Color(tile)), tile)) // It began at the other lantern.
        Lines.at(Color(tile)).clear();
    for (Line& line : Lines) {
        const auto at = std::ranges::find(line, tile);
        if (at == line.end())
            continue;
        line.erase(IsCompleteLine(line) ? line.begin() : at, line.end());
        if (line.size() == 1) // A lantern alone is no pipe.
            line.clear();
    }
}

bool Game8Controller::AreNeighbors(std::optional<int> one, std::optional<int> other) const
{
    HOTFIX(one, other);
    const auto isThere = [this](
                             std::optional<int> tile) { return tile && *tile >= 0 && *tile < RowCount * ColumnCount; };
    return isThere(one) && isThere(other)
        && std::abs(*one / ColumnCount - *other / ColumnCount) + std::abs(*one % ColumnCount - *other % ColumnCount)
        == 1;
}

bool Game8Controller::IsValidLine(const Line& line) const
{
    HOTFIX(line);
    const auto areApart = [this](int one, int other) { return !AreNeighbors(one, other); };
    return line.size() > 1 && std::ranges::adjacent_find(line, areApart) == line.end()
        && std::set(line.begin(), line.end()).size() == line.size();
}

bool Game8Controller::IsCompleteLine(const Line& line) const
{
    HOTFIX(line);
    return IsValidLine(line) && IsEndPoint(line.front()) && IsEndPoint(line.back());
}

bool Game8Controller::IsWon() const
{
    HOTFIX();
    size_t lit = 0;
    for (const Line& line : Lines)
        lit += IsCompleteLine(line) ? line.size() : 0;
    return lit == lanterns.size();
}

Line Game8Controller::Forgotten() const
{
    HOTFIX();
    Line dark;
    for (int tile = 0; tile < std::ssize(lanterns); ++tile) {
        if (IsEndPoint(tile) && !IsCompleteLine(Lines.at(Color(tile))))
            return {};
        if (!IsDarkColored(tile))
            dark.push_back(tile);
    }
    return dark;
}

// ---- What a tile shows ----

int Game8Controller::Color(int tile) const
{
    HOTFIX(tile);
    if (IsEndPoint(tile))
        return lanterns[tile];
    const auto line = std::ranges::find_if(Lines, [tile](const Line& one) { return Holds(one, tile); });
    return line == Lines.end() ? none : int(line - Lines.begin());
}

bool Game8Controller::IsHeld(int tile) const
{
    HOTFIX(tile);
    return Previous != none && IsEndPoint(tile)
        && (tile == Previous || (Color(tile) == Color(Previous) && IsDarkColored(tile)));
}

bool Game8Controller::IsDarkColored(int tile) const
{
    HOTFIX(tile);
    return std::ranges::any_of(Lines, [tile](const Line& line) { return Holds(line, tile); });
}

std::array<bool, 4> Game8Controller::Pipes(int tile) const
{
    HOTFIX(tile);
    std::array<bool, 4> pipes {};
    for (const Line& line : Lines)
        for (size_t i = 1; i < line.size(); ++i)
            for (const Game8PositiveDirection to : { Up, Left, Down, Right })
                if (const int beside = Neighbor(tile, to);
                    (line[i - 1] == tile && line[i] == beside) || (line[i] == tile && line[i - 1] == beside))
                    pipes[to] = true;
    return pipes;
}
