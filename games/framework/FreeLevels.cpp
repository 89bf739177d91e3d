#include "games/framework/FreeLevels.h"
#include "account/UserInfoModel.h"
#include "content/Table.h"
#include "framework/CommonConfigManager.h"
#include "framework/MultilingualManager.h"
#include "games/framework/SingleGameManager.h"
#include "net/ServerTimeManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/Script.h"
#include "utils/LevelAges.h"
#include <algorithm>
#include <fmt/format.h>

namespace {
struct GroupRow {
    FIELDS(gameID, name, minLevel, maxLevel, gameGrade, isDisplay)
    int gameID = 0;
    std::string name;
    int minLevel = 0, maxLevel = 0, gameGrade = 1;
    ExactlyOne isDisplay = true;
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
    return level <= Open(gameId) || level <= OpenFromTheStart();
}

bool FreeLevels::IsOpenOffline(int level, const OutLineGameManager::Model& won) const
{
    const auto has = [level](const std::vector<int>& levels) { return std::ranges::count(levels, level) > 0; };
    return level == 1 || level <= OpenFromTheStart() || has(won.oneStarLevels) || has(won.twoStarLevels)
        || has(won.threeStarLevels);
}

// What a child of this age gets of a game that it does not know
static int LevelByAge(int gameId, double above)
{
    const std::optional<Json> levels =
        SingleGameManager::GetGameJsonDataByGameId(fmt::format("Game{}_1Config", gameId), std::to_string(gameId));
    std::vector<double> ages;
    for (const Json& level : levels ? levels->Rows() : Json::Array())
        if (const float age = level.TryGetFloat("Age", 0); age > 0)
            ages.push_back(age);
    const SimpleUserInfoModel& child = UserInfoModel::Instance().simple;
    const double age = LevelAges::AtFirst(
        child.birthday, child.ageType == protocol::AGE_TYPE_7_10, ServerTimeManager::GetServerTimestamp() * 1000);
    return LevelAges::Hardest(levels ? int(levels->Count()) : 1, ages, age + above);
}

int FreeLevels::Open(int gameId)
{
    const OutLineGameManager::Model known = Won(gameId);
    FreeLevels levels;
    levels.ReadLock(gameId, AgeOfChild());
    const int open = std::max({ known.enableMaxLevel, known.historyMaxLevel + 1, LevelByAge(gameId, LevelAges::reach),
        levels.OpenFromTheStart() });
    return std::clamp(open, 1, std::max(SingleGameManager::CountLevels(gameId), 1));
}

int FreeLevels::Next(int gameId)
{
    const OutLineGameManager::Model known = Won(gameId);
    const int next = known.enableMaxLevel
        ? known.lastGameLevel
        : std::max(LevelByAge(gameId, -LevelAges::ease - LevelAges::toGetToKnowIt), known.historyMaxLevel + 1);
    return std::clamp(next, 1, std::max(SingleGameManager::CountLevels(gameId), 1));
}

OutLineGameManager::Model FreeLevels::Won(int gameId)
{
    const OutLineGameManager::Model* won = OutLineGameManager::Instance()->GetLineGameModel(gameId);
    OutLineGameManager::Model now = won ? *won : OutLineGameManager::Model { .gameId = gameId };
    OutLineGameManager::refreshHistoryMaxLevel(now); // It was last told when the server's stars came.
    return now;
}

CALLS(FreeLevels::AgeOfChild, FreeLevels::Won, FreeLevels::Open, FreeLevels::Next)
