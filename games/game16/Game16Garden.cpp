#include "games/game16/Game16Garden.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>
#include <utility>

using enum Game16Direction;

void Game16Garden::Grow(int rows, int columns, int ejectionTimes, int jammingEjection)
{
    HOTFIX(rows, columns, ejectionTimes, jammingEjection);
    GenCheckerGrid(rows, columns);
    GenRoute(ejectionTimes, jammingEjection);
}

void Game16Garden::GenRoute(int ejectionTimes, int jammingEjection)
{
    HOTFIX(ejectionTimes, jammingEjection);
    constexpr int enough = 500; // attempts; then there is no room for so many
    for (const int before : AllOf(Type::ShootPoint))
        At(before).type = Type::Target;
    const std::vector<int> starts = AllOf(Type::Target);
    ShootPoint = Linq::Random(starts);
    At(ShootPoint).type = Type::ShootPoint;
    int most = 0;
    for (int attempt = 1, turns = 0; (turns = TryRoute(ejectionTimes)) < ejectionTimes; ++attempt) {
        most = std::max(most, turns);
        if (attempt % enough == 0)
            ejectionTimes = std::exchange(most, 0);
    }
    GenJamming(jammingEjection);
}

void Game16Garden::Place(int rows, int columns, int shootPoint, const std::vector<Bar>& bars)
{
    GenCheckerGrid(rows, columns);
    At(ShootPoint = shootPoint).type = Type::ShootPoint;
    for (const Bar& one : bars) {
        At(one.cell).type = Type::Ejection;
        At(one.cell).bar = one.bar;
    }
    TargetGrid = Way().back();
}

void Game16Garden::GenCheckerGrid(int rows, int columns)
{
    RowCount = rows + 2;
    ColumnCount = columns + 2;
    cells.clear();
    for (int row = 0; row < RowCount; ++row)
        for (int column = 0; column < ColumnCount; ++column) {
            const bool isUpright = row == 0 || row > rows, isAcross = column == 0 || column > columns;
            const Type type = isUpright && isAcross ? Type::None : isUpright || isAcross ? Type::Target : Type::Nav;
            cells.push_back({ type, row == 0 ? Down : row > rows ? Up : column == 0 ? Right : Left });
        }
}

// ---- The way of the ball ----

int Game16Garden::Next(int cell, Game16Direction direction) const
{
    Want(ColumnCount > 0, "no columns");
    if (cell < 0 || cell >= std::ssize(cells))
        throw std::out_of_range(fmt::format("the garden has no cell {}", cell));
    const int row = cell / ColumnCount + (direction == Down) - (direction == Up);
    const int column = cell % ColumnCount + (direction == Right) - (direction == Left);
    return row < 0 || row >= RowCount || column < 0 || column >= ColumnCount ? none : row * ColumnCount + column;
}

std::vector<int> Game16Garden::Way() const
{
    HOTFIX();
    return WayFrom(ShootPoint, At(ShootPoint).Forward);
}

int Game16Garden::FindTarget(int cell, Game16Direction direction) const
{
    HOTFIX(cell, direction);
    if (cells.empty() || At(cell).type == Type::Target)
        return none;
    const std::vector<int> way = WayFrom(cell, direction);
    return !way.empty() && At(way.back()).type == Type::Target ? way.back() : none;
}

std::vector<int> Game16Garden::WayFrom(int cell, Game16Direction direction) const
{
    std::vector<int> way;
    while (way.size() < 4 * cells.size()) { // Only who begins among the bars can fly in circles.
        cell = Next(cell, direction);
        if (cell == none)
            break;
        way.push_back(cell);
        const Type type = At(cell).type;
        if (type == Type::Target || type == Type::ShootPoint || type == Type::None)
            break;
        if (type == Type::Ejection)
            direction = Game16DirectionExtension::BounceOut(At(cell).bar, direction);
    }
    return way;
}

// Tells how often the ball turns: if that is enough, the way is whole.
int Game16Garden::TryRoute(int ejectionTimes)
{
    for (Cell& cell : cells)
        if (cell.type == Type::Ejection || cell.type == Type::Route)
            cell.type = Type::Nav;
    int current = ShootPoint;
    Game16Direction direction = At(current).Forward;
    for (int i = 0; i < ejectionTimes; ++i) {
        const std::vector<int> candidates = SearchUseCtrl(current, direction);
        if (candidates.empty())
            return i;
        const size_t chosen = size_t(Random::Below(int(candidates.size())));
        current = candidates[chosen];
        direction = SetEjectionDir(current, direction);
        for (size_t passed = 0; passed < chosen; ++passed)
            At(candidates[passed]).type = Type::Route;
    }
    const std::vector<int> way = Way();
    for (const int cell : way)
        if (At(cell).type == Type::Nav)
            At(cell).type = Type::Route;
    TargetGrid = way.back();
    return ejectionTimes;
}

// Where a bar can stand in this direction, up to the next bar, which can turn the ball again
std::vector<int> Game16Garden::SearchUseCtrl(int cell, Game16Direction direction) const
{
    HOTFIX(cell, direction);
    std::vector<int> found;
    while ((cell = Next(cell, direction)) != none) {
        if (At(cell).type == Type::Target || At(cell).type == Type::ShootPoint)
            break;
        if (At(cell).type != Type::Route)
            found.push_back(cell);
        if (At(cell).type == Type::Ejection)
            break;
    }
    return found;
}

// A new bar sends the ball to where there is more room.
Game16Direction Game16Garden::SetEjectionDir(int cell, Game16Direction incoming)
{
    HOTFIX(cell, incoming);
    Cell& bar = At(cell);
    if (bar.type != Type::Ejection) {
        const bool isUpright = incoming == Up || incoming == Down;
        const Game16Direction one = isUpright ? Left : Up, other = isUpright ? Right : Down;
        const Game16Direction out = SearchUseCtrl(cell, one).size() < SearchUseCtrl(cell, other).size() ? other : one;
        bar.type = Type::Ejection;
        bar.bar = Game16EjectorDirection::UpperLeft;
        if (Game16DirectionExtension::BounceOut(bar.bar, incoming) != out)
            bar.bar = Game16EjectorDirection::LowerLeft;
    }
    return Game16DirectionExtension::BounceOut(bar.bar, incoming);
}

void Game16Garden::GenJamming(int count)
{
    HOTFIX(count);
    std::vector<int> free = AllOf(Type::Nav);
    std::ranges::shuffle(free, Random());
    if (count > std::ssize(free))
        WriteLog(LogKind::Log, fmt::format("未设置格子数量={}", count - std::ssize(free)));
    for (int i = 0; i < std::min(count, int(free.size())); ++i) {
        At(free[i]).type = Type::Ejection;
        At(free[i]).bar = Game16EjectorDirection(Random::Below(2));
    }
}

// ---- The flowers ----

std::vector<int> Game16Garden::AllOf(Type type) const
{
    std::vector<int> all;
    for (int i = 0; i < std::ssize(cells); ++i)
        if (At(i).type == type)
            all.push_back(i);
    return all;
}

std::vector<int> Game16Garden::Targets(int around) const
{
    HOTFIX(around);
    std::vector<int> ring;
    const auto add = [&](int from, int step, int count) {
        for (int i = 0; i < count; ++i)
            ring.push_back(from + i * step);
    };
    const int last = int(cells.size()) - 1;
    add(0, 1, ColumnCount - 1);
    add(ColumnCount - 1, ColumnCount, RowCount - 1);
    add(last, -1, ColumnCount - 1);
    add(last - ColumnCount + 1, -ColumnCount, RowCount - 1);
    std::ranges::rotate(ring, std::ranges::find(ring, around));
    std::erase_if(ring, [&](int cell) { return cell == around || At(cell).type != Type::Target; });
    return ring;
}

std::vector<int> Game16Garden::Awake(int count) const
{
    HOTFIX(count);
    std::vector<int> awake = Targets(TargetGrid);
    std::ranges::shuffle(awake, Random());
    if (count > 0 && count <= std::ssize(awake))
        awake.resize(size_t(count) - 1);
    awake.push_back(TargetGrid);
    return awake;
}
