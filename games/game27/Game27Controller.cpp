/*
 * Deals the parts of one robot at a time to the columns and counts those that were caught. A part
 * is drawn from the pool by SelectSprite, goes back there if its column comes in anew, and leaves
 * the game through Give. Init has to run first, and TakeOutRobot passes the turn on.
 */
#include "games/game27/Game27Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

static void CheckRound(const Game27Round& round, const TableCheck&)
{
    WantBetween("rowCount", round.rowCount, 1, 4);
    WantBetween("moveTime", round.moveTime, 20, 1000);
    WantBetween("correctProbability", round.correctProbability, 0.01, 1); // Without parts children only wait.
    WantBetween("stunTime", round.stunTime, 0, 10);
}
static const Table rounds { "Game27_*PassConfig", ColumnsOf<Game27Round>(), CheckEach<Game27Round, CheckRound> };

void Game27Controller::Init(const Game27Round& config, int columnCount, int kindCount, bool goesOn)
{
    HOTFIX(config, columnCount, kindCount, goesOn);
    round = config;
    kinds = kindCount;
    isEndless = goesOn;
    TargetRobots.clear();
    for (int i = 0; i < round.targetNumber; ++i)
        TargetRobots.push_back(Random::Below(kinds));
    columns.assign(size_t(columnCount), {});
    // From -1 TakeOutRobot steps to robot 0 and fills the pool, which SelectSprite needs below.
    progressIndex = none;
    TakeOutRobot();
    for (int i = 0; i < columnCount; ++i)
        SelectSprite(i);
}

void Game27Controller::TakeOutRobot()
{
    HOTFIX();
    if (progressIndex < std::ssize(TargetRobots))
        ++progressIndex;
    taken = 0;
    if (isEndless && progressIndex == std::ssize(TargetRobots))
        TargetRobots.push_back(Random::Below(kinds));
    if (progressIndex == std::ssize(TargetRobots)) { // A part that still rides belongs to nobody.
        pool.clear();
        columns.assign(columns.size(), {});
        return;
    }
    // Once a robot is whole, no column carries a part of it, so the pool can start again with 0 to
    // 3.
    pool.resize(parts);
    std::iota(pool.begin(), pool.end(), 0);
}

void Game27Controller::SelectSprite(int number)
{
    HOTFIX(number);
    Column& column = columns.at(number);
    // An untouched part goes back before the draw, so the same column may bring it again.
    if (column.part != none)
        pool.push_back(column.part);
    column = {};
    if (pool.empty() || !Random::Chance(round.correctProbability))
        return;
    const auto drawn = pool.begin() + Random::Below(int(pool.size()));
    column = { Random::Below(round.rowCount), *drawn };
    pool.erase(drawn);
}

int Game27Controller::DownClick(int number, int row)
{
    HOTFIX(number, row);
    // A copy, because Give empties the column before its part is returned.
    const Column column = columns.at(number);
    return column.row == row && Give(column.part) ? column.part : none;
}

bool Game27Controller::Give(int part)
{
    HOTFIX(part);
    if (part == none)
        return false;
    const auto riding = std::ranges::find(columns, part, &Column::part);
    if (riding != columns.end())
        *riding = {};
    else if (!std::erase(pool, part))
        return false;
    ++taken;
    return true;
}
