#include "games/game29/Game29Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include <algorithm>

static void CheckBoards(const TableCheck& check)
{
    for (size_t i = 0; i < check.rows.Count(); ++i) {
        try {
            const Game29Controller board(check.rows[i]);
            Want(board.start != Game29Controller::none && !board.Rest().empty(),
                "no stroke from its start goes over all leaves");
        } catch (const std::exception& mistake) {
            check.complain(i, mistake.what());
        }
    }
}
static const Table boards { "Game29MapDataConfig",
    { { "mapDateId", Table::Number }, { "row", Table::Number }, { "rank", Table::Number }, { "isStart" },
        { "isShow" } },
    CheckBoards };

static bool Has(const std::vector<int>& way, int cell) { return std::ranges::find(way, cell) != way.end(); }

static std::vector<int> Numbers(const Json& list)
{
    std::vector<int> numbers;
    for (const Json& one : list.Rows())
        numbers.push_back(std::atoi(one.Text().c_str()));
    return numbers;
}

Game29Controller::Game29Controller(const Json& row)
    : board { row.TryGetInt("row", 1), row.TryGetInt("rank", 0), Numbers(row["isStart"]), Numbers(row["isShow"]) }
{
    const int cells = board.row * board.rank;
    Want(std::min(board.row, board.rank) > 0 && std::ssize(board.isStart) >= cells && std::ssize(board.isShow) >= cells,
        "a board wants a number in isStart and isShow for each cell");
    board.isStart.resize(size_t(cells));
    board.isShow.resize(size_t(cells));
    const auto found = std::ranges::find(board.isStart, 1);
    if (found != board.isStart.end())
        start = int(found - board.isStart.begin());
}

bool Game29Controller::AreNeighbors(int one, int other) const
{
    HOTFIX(one, other);
    const int rows = std::abs(one / board.row - other / board.row),
              columns = std::abs(one % board.row - other % board.row);
    return rows + columns == 1;
}

bool Game29Controller::Down(int cell)
{
    HOTFIX(cell);
    if (!selectItems.empty())
        return Enter(cell);
    if (cell != start)
        return false;
    selectItems = { start };
    return true;
}

bool Game29Controller::Enter(int cell)
{
    HOTFIX(cell);
    if (selectItems.empty() || cell == selectItems.back() || !IsShown(cell))
        return false;
    if (const auto at = std::ranges::find(selectItems, cell); at != selectItems.end())
        selectItems.erase(at + 1, selectItems.end());
    else if (AreNeighbors(cell, selectItems.back()))
        selectItems.push_back(cell);
    else
        return false;
    return true;
}

bool Game29Controller::IsWon() const
{
    HOTFIX();
    return std::ssize(selectItems) == std::ranges::count_if(board.isShow, [](int isShown) { return isShown != 0; });
}

std::vector<int> Game29Controller::FreeBeside(const std::vector<int>& way) const
{
    std::vector<int> free;
    for (int cell = 0; cell < std::ssize(board.isShow); ++cell)
        if (IsShown(cell) && AreNeighbors(cell, way.back()) && !Has(way, cell))
            free.push_back(cell);
    return free;
}

bool Game29Controller::IsStuck() const
{
    HOTFIX();
    return !selectItems.empty() && !IsWon() && FreeBeside(selectItems).empty();
}

// ---- How it can be won ----

// The stroke can't go over all that is left: a part is cut off, or there are two ends.
bool Game29Controller::IsDeadEnd(const std::vector<int>& way) const
{
    std::vector<int> reached { way.back() };
    int ends = 0;
    for (size_t i = 0; i < reached.size(); ++i) {
        int beside = 0;
        for (const int next : { reached[i] - board.row, reached[i] - 1, reached[i] + 1, reached[i] + board.row }) {
            if (next < 0 || next >= std::ssize(board.isShow) || !IsShown(next) || !AreNeighbors(reached[i], next)
                || (next != way.back() && Has(way, next)))
                continue;
            ++beside;
            if (!Has(reached, next))
                reached.push_back(next);
        }
        ends += i > 0 && beside < 2;
    }
    const auto all = std::ranges::count_if(board.isShow, [](int isShown) { return isShown != 0; });
    return ends > 1 || std::ssize(reached) + std::ssize(way) - 1 < all;
}

bool Game29Controller::Finish(std::vector<int>& way, int& patience, bool beginsInCorners) const
{
    if (std::ssize(way) == std::ranges::count_if(board.isShow, [](int isShown) { return isShown != 0; }))
        return true;
    if (--patience < 0 || IsDeadEnd(way))
        return false;
    std::vector<int> next = FreeBeside(way);
    if (beginsInCorners)
        std::ranges::stable_sort(next, {}, [&](int cell) {
            way.push_back(cell);
            const size_t ways = FreeBeside(way).size();
            way.pop_back();
            return ways;
        });
    for (const int cell : next) {
        way.push_back(cell);
        if (Finish(way, patience, beginsInCorners))
            return true;
        way.pop_back();
    }
    return false;
}

std::vector<int> Game29Controller::Rest() const
{
    HOTFIX();
    std::vector<int> way = selectItems.empty() ? std::vector { start } : selectItems;
    constexpr int enough = 4000; // Large boards have more ways than anybody can try.
    int patience = enough, second = enough;
    if (!Finish(way, patience, false) && (patience >= 0 || !Finish(way, second, true)))
        return {};
    way.erase(way.begin(), way.begin() + std::ssize(selectItems));
    return way;
}

int Game29Controller::Next() const
{
    HOTFIX();
    Game29Controller tried = *this;
    for (; !tried.selectItems.empty(); tried.selectItems.pop_back()) {
        const std::vector<int> rest = tried.Rest();
        if (!rest.empty()) // After a wrong turn the finger first goes back to where it was.
            return tried.selectItems.size() == selectItems.size() ? rest.front() : tried.selectItems.back();
    }
    return start;
}
