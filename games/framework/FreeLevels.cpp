#include "games/framework/FreeLevels.h"
#include "account/UserInfoModel.h"
#include "content/Table.h"
#include "framework/CommonConfigManager.h"
#include "framework/MultilingualManager.h"
#include "stage/Script.h"
#include <algorithm>

namespace {
struct GroupRow {
    FIELDS(gameID, name, minLevel, maxLevel, gameGrade, isDisplay)
    int gameID = 0;
    std::string name;
    int minLevel = 0, maxLevel = 0, gameGrade = 1;
    bool isDisplay = true;
};
}
static const Table levelGroups { "FreeModeGameLevelConfig",
    { { "GameID", Table::Repeated }, { "Name", Table::TextId }, { "MinLevel", Table::Number },
        { "MaxLevel", Table::Number }, { "GameGrade", Table::Number }, { "IsDisplay", Table::Number } } };

namespace {
struct LockRow {
    FIELDS(gameID, age, isCanPlayLv)
    int gameID = 0, age = 0;
    std::vector<int> isCanPlayLv;
};
}
static const Table levelLocks { "FreeGameLvLock",
    { { "GameID", Table::Repeated }, { "Age", Table::Number }, { "IsCanPlayLv" } } };

template <class Row> static std::vector<Row> RowsOfGame(std::string_view table, int gameId)
{
    const Json* all = CommonConfigManager::GetCacheData(table);
    std::vector<Row> rows = all ? RowsOf<Row>(*all) : std::vector<Row>();
    std::erase_if(rows, [gameId](const Row& row) { return row.gameID != gameId; });
    return rows;
}

int FreeLevels::AgeOfChild() { return UserInfoModel::Instance().Age() < 5 ? 4 : 6; }

void FreeLevels::ReadGroups(int gameId)
{
    groups.clear();
    for (const GroupRow& row : RowsOfGame<GroupRow>("FreeModeGameLevelConfig", gameId))
        groups.push_back({ MultilingualManager::GetTextDescribeFromId(row.name), row.minLevel, row.maxLevel,
            row.gameGrade, row.isDisplay });
}

void FreeLevels::ReadLock(int gameId, std::optional<int> ofAge)
{
    lock.reset();
    for (const LockRow& row : RowsOfGame<LockRow>("FreeGameLvLock", gameId))
        if (row.age == ofAge.value_or(lock ? lock->age : row.age))
            lock = { row.age, row.isCanPlayLv };
}

int FreeLevels::OpenFromTheStart() const { return lock && !lock->games.empty() ? std::ranges::max(lock->games) : 0; }

bool FreeLevels::IsOpen(int level, const std::vector<int>& enabled) const
{
    const auto isEnabled = [&](int one) { return std::ranges::find(enabled, one) != enabled.end(); };
    return level == 1 || isEnabled(level) || isEnabled(level - 1) || level <= OpenFromTheStart();
}

bool FreeLevels::IsOpenOffline(int level, int gameId) const
{
    return level == 1 || OutLineGameManager::Instance()->GetStar(level, gameId) > 0 || level <= OpenFromTheStart();
}

OutLineGameManager::Model FreeLevels::Won(int gameId)
{
    const OutLineGameManager::Model* won = OutLineGameManager::Instance()->GetLineGameModel(gameId);
    OutLineGameManager::Model now = won ? *won : OutLineGameManager::Model { .gameId = gameId };
    OutLineGameManager::refreshHistoryMaxLevel(now); // It was last told when the server's stars came.
    return now;
}

CALLS(FreeLevels::AgeOfChild, FreeLevels::Won)
