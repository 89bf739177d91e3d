#include "games/game37/Game37Controller.h"
#include "stage/HotFix.h"
#include <algorithm>
#include <stdexcept>

Game37Controller::Game37Controller(Game37ItemModel given)
    : model(std::move(given))
{
    constexpr const char* lacking = "a maze wants a start, a house, and a number for each cell";
    if (std::min(model.row, model.rank) < 1
        || std::min(std::ssize(model.itemShows), std::ssize(model.startOrEnd)) < Count())
        throw std::invalid_argument(lacking);
    model.itemShows.resize(size_t(Count()));
    model.startOrEnd.resize(size_t(Count()));
    const auto find = [this](int what) {
        const auto found = std::ranges::find(model.startOrEnd, what);
        if (found == model.startOrEnd.end())
            throw std::invalid_argument(lacking);
        return int(found - model.startOrEnd.begin());
    };
    start = find(1);
    home = find(2);
}

bool Game37Controller::IsHedge(int cell, int down, int right) const
{
    const int row = cell / model.rank + down, column = cell % model.rank + right;
    return row >= 0 && row < model.row && column >= 0 && column < model.rank && IsHedge(row * model.rank + column);
}

Game37Controller::Side Game37Controller::SideOf(int cell, int other) const
{
    HOTFIX(cell, other);
    const int down = other / model.rank - cell / model.rank, right = other % model.rank - cell % model.rank;
    if (std::abs(down) + std::abs(right) != 1)
        return None;
    return down ? (down > 0 ? Down : Up) : right > 0 ? Right : Left;
}

std::vector<int> Game37Controller::Way() const
{
    HOTFIX();
    std::vector<int> next(size_t(Count()), -1), edge { home };
    next.at(home) = home; // From there outwards each cell learns the next one.
    for (size_t i = 0; i < edge.size() && next[start] < 0; ++i)
        for (const int cell : { edge[i] - model.rank, edge[i] + 1, edge[i] + model.rank, edge[i] - 1 })
            if (cell >= 0 && cell < Count() && next[cell] < 0 && !IsHedge(cell) && SideOf(edge[i], cell) != None) {
                next[cell] = edge[i];
                edge.push_back(cell);
            }
    std::vector<int> way;
    for (int cell = start; next[cell] >= 0; cell = next[cell]) {
        way.push_back(cell);
        if (cell == home)
            break;
    }
    return way;
}

RoadType Game37Controller::Piece(int cell) const
{
    HOTFIX(cell);
    if (!IsHedge(cell))
        return RoadType::None;
    const bool up = IsHedge(cell, -1, 0), down = IsHedge(cell, 1, 0);
    const bool left = IsHedge(cell, 0, -1), right = IsHedge(cell, 0, 1);
    using enum RoadType;
    switch (up + down + left + right) {
    case 0:
        return Single;
    case 1:
        return down ? EndpointUp : up ? EndpointDown : left ? EndpointRight : EndpointLeft;
    case 2:
        if (up == down)
            return Straight;
        return down ? (left ? RightUp : LeftUp) : (left ? RightDown : LeftDown);
    default:
        return Straight;
    }
}

int Game37Controller::Reached(Vec2 at) const
{
    HOTFIX(at);
    constexpr float near = 1 / 3.f;
    const int column = int(at.x), row = int(at.y);
    if (at.x < 0 || at.y < 0 || column >= model.rank || row >= model.row)
        return -1;
    const int cell = row * model.rank + column;
    const Vec2 middle { float(column) + 0.5f, float(row) + 0.5f };
    return !IsHedge(cell) && (at - middle).Length() < near ? cell : -1;
}
