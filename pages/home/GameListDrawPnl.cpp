#include "pages/home/GameListDrawPnl.h"
#include "content/Table.h"
#include "framework/CommonConfigManager.h"
#include "framework/MultilingualManager.h"
#include "framework/PageManager.h"
#include "games/framework/GameDrawItem.h"

COMPONENT(GameListDrawGroup, Component)
COMPONENT(GameListDrawPnl, Component)

static const Table drawings { "MainPage/DrawConfig",
    { { "Category", Table::Repeated }, { "Title", Table::TextId }, { "ID", Table::Number }, { "IconID", Table::Number },
        { "RoundId", Table::Number } } };

std::vector<Json> RunsOf(const Json& rows, std::string_view column)
{
    std::vector<Json::Array> runs;
    for (const Json& row : rows.Rows()) {
        if (runs.empty() || runs.back().back().TryGetInt(column, -1) != row.TryGetInt(column, -1))
            runs.emplace_back();
        runs.back().push_back(row);
    }
    return { runs.begin(), runs.end() };
}

void GameListDrawGroup::Init(const Json& rows)
{
    HOTFIX(rows);
    itemList.clear();
    title->SetText(MultilingualManager::GetTextDescribeFromId(rows[0].TryGetString("Title", "")));
    for (const Json& row : rows.Rows()) {
        const Ref<Object> made = itemTemplate->Copy(items);
        made->SetActive(true);
        itemList.push_back(made->FindBelow<GameDrawItem>());
        itemList.back()->Init(row);
    }
}

void GameListDrawPnl::Started()
{
    HOTFIX();
    constexpr const char* painting = "33";
    if (CommonConfigManager::GetValueByKey("GameConfig", "GameID", painting, "GameID"))
        GetConfig();
    else
        object->SetActive(false);
    GameDrawItem::Choose = true;
}

void GameListDrawPnl::GetConfig()
{
    HOTFIX();
    if (const std::optional<Json> table = PageManager::Instance->currentPage->GetJsonData("DrawConfig"))
        jsonDatas = RunsOf(*table, "Category");
    groupList = GroupsOf<GameListDrawGroup>(jsonDatas, groupTemplate, object);
}
