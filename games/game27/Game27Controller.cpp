#include "games/game27/Game27Controller.h"
#include "content/Table.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>
#include <utility>

static void CheckRounds(const TableCheck& check)
{
    const std::vector<Game27Round> rounds = RowsOf<Game27Round>(check.rows);
    for (size_t i = 0; i < rounds.size(); ++i)
        if (rounds[i].correctProbability < 0.5f)
            check.complain(i, "With so few parts children only wait.");
}
static const Table rounds { "Game27_*PassConfig", ColumnsOf<Game27Round>(), CheckRounds };

void Game27Controller::Init(const Game27Round& config, int columnCount, int kindCount, bool goesOn)
{
    round = config;
    kinds = kindCount;
    isEndless = goesOn;
    TargetRobots.clear();
    for (int i = 0; i < round.targetNumber; ++i)
        TargetRobots.push_back(Random::Below(kinds));
    columns.assign(size_t(columnCount), {});
    progressIndex = none;
    TakeOutRobot();
    for (int i = 0; i < columnCount; ++i)
        SelectSprite(i);
}

void Game27Controller::TakeOutRobot()
{
    ++progressIndex;
    taken = 0;
    if (isEndless && progressIndex == std::ssize(TargetRobots))
        TargetRobots.push_back(Random::Below(kinds));
    if (progressIndex == std::ssize(TargetRobots))
        return;
    pool.resize(parts);
    std::iota(pool.begin(), pool.end(), 0);
}

void Game27Controller::SelectSprite(int number)
{
    Column& column = columns.at(number);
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
    Column& column = columns.at(number);
    if (column.row != row)
        return none;
    ++taken;
    return std::exchange(column, {}).part;
}
