#include "pages/home/GameListMeditationPnl.h"
#include "content/Table.h"
#include "framework/Doors.h"
#include "framework/MultilingualManager.h"
#include "framework/PageManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/home/GameListDrawPnl.h"
#include "stage/HotFix.h"

COMPONENT(GameListMeditationGroup, Component)
COMPONENT(GameListMeditationPnl, Component)

static const Table music { "MusicConfig",
    { { "Id", Table::Repeated }, { "ChildId" }, { "TypeId", Table::Number }, { "BiaoZhu", Table::TextId },
        { "Name", Table::TextId }, { "IconName" } } };

void GameListMeditationGroup::Started()
{
    HOTFIX();
    refreshCacheStatu.Add<&GameListMeditationGroup::RefreshCacheStatu>(this);
}

void GameListMeditationGroup::Init(const Json& rows)
{
    HOTFIX(rows);
    itemList.clear();
    title->SetText(MultilingualManager::GetTextDescribeFromId(rows[0].TryGetString("BiaoZhu", "")));
    for (size_t i = 0; i < rows.Count(); ++i) {
        const Ref<Object> made = itemTemplate->Copy(items);
        made->SetActive(true);
        itemList.push_back(made->Find<GameMusicItem>());
    }
    RefreshItem(rows);
}

void GameListMeditationGroup::RefreshItem(const Json& rows)
{
    HOTFIX(rows);
    for (size_t i = 0; i < itemList.size(); ++i)
        itemList[i]->Init(rows[i], this);
}

void GameListMeditationGroup::RefreshCacheStatu(int id, int childId, bool isCache)
{
    HOTFIX(id, childId, isCache);
    const auto item = std::ranges::find_if(itemList, [=](const auto& one) { return one->IsSelf(id, childId); });
    if (item != itemList.end())
        (*item)->RefreshCacheStatu(isCache);
}

void GameListMeditationPnl::Started()
{
    HOTFIX();
    if (!Doors::music)
        return object->SetActive(false);
    GetConfig();
    MessageProcessor::Hear(
        this, protocol::REQUEST_USER_MUSIC_S2C, [this](const protocol::Msg_S2C& answer, const auto&) {
            if (IsActive())
                Doors::music(answer.requestusermusic().musicid(), answer.requestusermusic().musicsubid());
        });
}

void GameListMeditationPnl::GetConfig()
{
    HOTFIX();
    if (const std::optional<Json> table = PageManager::Instance->currentPage->GetJsonData("MusicConfig"))
        jsonDatas = RunsOf(*table, "TypeId");
    groupList = GroupsOf<GameListMeditationGroup>(jsonDatas, groupTemplate, object);
}

void GameListMeditationPnl::RefreshGroup()
{
    HOTFIX();
    for (size_t i = 0; i < groupList.size(); ++i)
        groupList[i]->RefreshItem(jsonDatas[i]);
}

void GameListMeditationPnl::SetChoose(bool value)
{
    HOTFIX(value);
    choose = value;
    AfterReal(0.5f, [this] { choose = true; });
}
