#include "games/framework/LevelGroups.h"
#include "account/UserInfoModel.h"
#include "framework/CommonConfigManager.h"
#include "framework/MultilingualManager.h"
#include "games/framework/GameReadyNode.h"
#include <algorithm>

COMPONENT(LevelGroups, Component)

struct GroupRow {
    FIELDS(gameID, name, minLevel, maxLevel, gameGrade, isDisplay)
    int gameID = 0;
    std::string name;
    int minLevel = 0, maxLevel = 0, gameGrade = 1;
    bool isDisplay = true;
};
static const Table groups { "FreeModeGameLevelConfig",
    { { "GameID", Table::Repeated }, { "Name", Table::TextId }, { "MinLevel", Table::Number },
        { "MaxLevel", Table::Number }, { "GameGrade", Table::Number }, { "IsDisplay", Table::Number } } };

struct LockRow {
    FIELDS(gameID, age, isCanPlayLv)
    int gameID = 0, age = 0;
    std::vector<int> isCanPlayLv;
};
static const Table locks { "FreeGameLvLock",
    { { "GameID", Table::Repeated }, { "Age", Table::Number }, { "IsCanPlayLv" } } };

template <class Row> static std::vector<Row> RowsOfGame(std::string_view table, int gameId)
{
    const Json* all = CommonConfigManager::GetCacheData(table);
    std::vector<Row> rows = all ? RowsOf<Row>(*all) : std::vector<Row>();
    std::erase_if(rows, [gameId](const Row& row) { return row.gameID != gameId; });
    return rows;
}

void LevelGroups::Open(int gameId)
{
    mGameId = gameId;
    GetConfig();
    GetGameLvLock();
}

void LevelGroups::GetConfig()
{
    HOTFIX();
    hardGroupModels.clear();
    for (const GroupRow& row : RowsOfGame<GroupRow>("FreeModeGameLevelConfig", mGameId))
        hardGroupModels.push_back({ MultilingualManager::GetTextDescribeFromId(row.name), row.minLevel, row.maxLevel,
            row.gameGrade, row.isDisplay });
}

void LevelGroups::GetGameLvLock()
{
    HOTFIX();
    lvStateModel.reset();
    const std::vector<LockRow> rows = RowsOfGame<LockRow>("FreeGameLvLock", mGameId);
    age = rows.empty() ? 0 : rows.front().age;
    for (const LockRow& row : rows)
        if (row.age == age)
            lvStateModel = { row.age, row.isCanPlayLv };
}

int LevelGroups::GetAge() const { return UserInfoModel::Instance().Age() < 5 ? 4 : 6; }

int LevelGroups::OpenFromTheStart() const
{
    return lvStateModel && !lvStateModel->games.empty() ? std::ranges::max(lvStateModel->games) : 0;
}

bool LevelGroups::isLock(int level, std::vector<int> enabledLevels) const
{
    const auto isEnabled = [&](int one) { return std::ranges::find(enabledLevels, one) != enabledLevels.end(); };
    return level == 1 || isEnabled(level) || isEnabled(level - 1) || level <= OpenFromTheStart();
}

OutLineGameManager::Model LevelGroups::Won() const
{
    const OutLineGameManager::Model* won = OutLineGameManager::Instance()->GetLineGameModel(mGameId);
    return won ? *won : OutLineGameManager::Model();
}

bool LevelGroups::isLockOffline(int level) const
{
    return level == 1 || OutLineGameManager::Instance()->GetStar(level, mGameId) > 0 || level <= OpenFromTheStart();
}

void LevelGroups::CreatItem()
{
    HOTFIX();
    simplenessPnl->Init();
    for (const HardGroupModel& group : hardGroupModels) {
        if (!group.IsDisplay)
            continue;
        if (group.gameGrade == 1)
            simplenessPnl->CreateSimpleness(group.minLv, group.maxLv);
        else if (group.gameGrade == 2)
            simplenessPnl->CreateMedium(group.minLv, group.maxLv);
        else if (group.gameGrade == 3)
            simplenessPnl->CreateDiff(group.minLv, group.maxLv);
    }
    lvItems.clear();
    for (const Ref<GameLvPanl>& panel : { simplenessPnl, mediumPnl, difficultyPnl })
        if (panel)
            for (const Ref<HardGroup>& page : panel->hardGroups)
                lvItems.insert(lvItems.end(), page->lvItems.begin(), page->lvItems.end());
}

void LevelGroups::OutLineRefresh()
{
    HOTFIX();
    const OutLineGameManager::Model won = Won();
    const int next = std::max(won.historyMaxLevel + 1, OpenFromTheStart());
    for (const Ref<LvItem>& item : lvItems) {
        const int level = item->lvIdNum;
        item->Init(isLockOffline(level), OutLineGameManager::Instance()->GetStar(level, mGameId), level, mGameId,
            level == next, OutLineGameManager::getLvStatus(level, won));
    }
    simplenessPnl->SelectLvitem(next, 0.6f);
    gameReadyNode->ChooseLevel(next);
}
