/*
 * Keeps a path over a grid as a list of cell numbers. SetMap comes first, since it gives the
 * columns and codes that the rest reads. Press then starts the path and Enter lengthens or
 * shortens it, so that neighbours follow each other and no cell comes twice. SafeWay ignores the
 * drawn path and searches the board itself.
 */
#include "games/game22/Game22Controller.h"
#include "stage/HotFix.h"
#include <algorithm>

void Game22Controller::SetMap(int columns, std::vector<int> data)
{
    HOTFIX(columns, data);
    mapColumn = columns;
    mapData = std::move(data);
    selectItems.clear();
}

bool Game22Controller::Press(int cell)
{
    HOTFIX(cell);
    if (!Is(cell, Start))
        return false;
    selectItems = { cell };
    return true;
}

bool Game22Controller::Enter(int cell)
{
    HOTFIX(cell);
    if (selectItems.empty() || cell == selectItems.back())
        return false;
    // Going back onto the path cuts off what came after: 5, 6, 7, 11 becomes 5, 6 when 6 is
    // entered.
    if (const auto drawn = std::ranges::find(selectItems, cell); drawn != selectItems.end()) {
        selectItems.erase(drawn + 1, selectItems.end());
        return true;
    }
    if (!IsNeighbour(selectItems.back(), cell))
        return false;
    selectItems.push_back(cell);
    return true;
}

bool Game22Controller::IsNeighbour(int cell, int other) const
{
    HOTFIX(cell, other);
    Want(mapColumn > 0, "no columns");
    // Rows and columns are compared apart, so the edge does not wrap: with 4 columns, cells 3 and
    // 4 are one row and three columns apart. A sum of 1 also rules out diagonals and the cell
    // itself.
    const int down = std::abs(cell / mapColumn - other / mapColumn),
              across = std::abs(cell % mapColumn - other % mapColumn);
    return down + across == 1;
}

int Game22Controller::BombsOnPath() const
{
    HOTFIX();
    return int(std::ranges::count_if(selectItems, [this](int cell) { return Is(cell, Bomb); }));
}

std::vector<int> Game22Controller::SafeWay() const
{
    HOTFIX();
    constexpr int unknown = -1;
    const int cells = int(std::ssize(mapData));
    // An entry other than unknown also marks a cell as visited. The end points to itself, so it is
    // not visited twice.
    std::vector<int> next(mapData.size(), unknown); // on the way to the end, from where it is looked for
    std::vector<int> reached;
    for (int cell = 0; cell < cells; ++cell)
        if (Is(cell, End))
            reached.push_back(next[cell] = cell);
    // The list grows while it is walked, nearest cells first, so the way from the start is a
    // shortest one. An index stays valid when push_back moves the storage.
    for (size_t i = 0; i < reached.size(); ++i) {
        const int from = reached[i];
        if (Is(from, Start)) {
            std::vector<int> way { from };
            while (!Is(way.back(), End))
                way.push_back(next[way.back()]);
            return way;
        }
        for (int cell = 0; cell < cells; ++cell)
            if (next[cell] == unknown && !Is(cell, Bomb) && IsNeighbour(from, cell)) {
                next[cell] = from;
                reached.push_back(cell);
            }
    }
    // Bombs cut the start off from the end.
    return {};
}
