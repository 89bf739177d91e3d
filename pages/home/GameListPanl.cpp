#include "pages/home/GameListPanl.h"
#include "account/LoginNode.h"
#include "content/Table.h"
#include "framework/AudioManager.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "framework/EternalAppObject.h"
#include "framework/Invitation.h"
#include "framework/MultilingualManager.h"
#include "framework/PageManager.h"
#include "games/framework/GameReadyNode.h"
#include "net/MessageProcessor.h"
#include "net/SpeechRecognition.h"
#include "net/protocol/messages.pb.h"
#include "pages/home/GameListItem.h"
#include "pages/home/GameListItemGroup.h"
#include "pages/home/MainPage.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Tween.h"
#include "utils/Preferences.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(GameListPanl, Component)

static void CheckGroups(const TableCheck& check)
{
    Want(std::ranges::any_of(check.rows.Rows(),
             [](const Json& row) {
                 return row.TryGetInt("GameTypeOrder", 0) > 0 && !row.TryGetString("GameIds", "").empty();
             }),
        "there are no games");
}
static const Table types { "GameTypeConfig",
    { { "GameTypeId", Table::Number }, { "GameTypeOrder", Table::Number }, { "GameIds", Table::Games },
        { "Name1", Table::TextId }, { "Name2", Table::TextId }, { "Des", Table::TextId }, { "PictureName" },
        { "PictureDescription" }, { "SpriteName" } },
    CheckGroups };

static const Filler play(Doors::game, [](int gameId) {
    const Ref<GameReadyNode> ready = GameReadyNode::OpenGameReadyNode(gameId, protocol::GAME_MODE_FREE);
    if (ready)
        ready->afterClose = [] { GameListPanl::IsCanClick = true; };
    return bool(ready);
});
static const Filler leave(GameReadyNode::beforeFreeGame, [] {
    const Ref<MainPage> home = PageManager::Instance->GetPage<MainPage>();
    if (!home || !home->gameListPanl)
        return;
    home->gameListPanl->KeepPosition();
});
static const Filler last(Doors::lastFreeGame, [] {
    const SingleGameManager& games = SingleGameManager::Instance();
    return games.gameMode == protocol::GAME_MODE_FREE ? games.gameId : 0;
});

void GameListPanl::Started()
{
    HOTFIX();
    OpenGameListNode(false);
    LoginNode::onSignedIn.Add<&GameListPanl::RefreshServerData>(this);
    UiEventListener::Get(mascot)->onClick.Set(
        this, [this](Ref<Object>) { Greet(AudioManager::PlayCommon("GameListHello")); });
    mascot->Find<Invitation>()->onSpoken.Add<&GameListPanl::Greet>(this);
}

void GameListPanl::OpenGameListNode(bool isOpenLvList)
{
    HOTFIX(isOpenLvList);
    if (!listModels.empty())
        return;
    Build();
    Layout::Now(mainContent);
    Start(RestorePosition());
    IsCanClick = true;
    RefreshServerData();
    const int last = isOpenLvList ? Doors::lastFreeGame() : 0;
    for (const Ref<GameListItemGroup>& group : gameListItemGroups)
        if (last && group->ChoseGame(last))
            return;
}

void GameListPanl::Build()
{
    constexpr int spokenWords = 40;
    const std::optional<Json> table = BundleManager::GetCommonJsonData("GameTypeConfig", "CommonResources");
    for (const Json& row : table ? table->Rows() : Json::Array()) {
        GameListModel& model = listModels.emplace_back();
        ReadCell(Value<std::vector<int>>::type, &model.gameIds, row.TryGetString("GameIds", ""));
        if (!SpeechRecognition::IsThere())
            std::erase(model.gameIds, spokenWords); // Nobody could understand the child.
        model.gameTypeId = row.TryGetInt("GameTypeId", 0);
        model.gameTypeOrder = row.TryGetInt("GameTypeOrder", 0);
        model.gameTypeName = MultilingualManager::GetTextDescribeFromId(row.TryGetString("Name1", ""));
    }
    for (int order = 1; order <= int(listModels.size()); ++order) {
        const auto model = std::ranges::find(listModels, order, &GameListModel::gameTypeOrder);
        if (model == listModels.end())
            continue;
        const Ref<Object> group = groupTemplate->Copy(mainContent);
        group->SetActive(true);
        gameListItemGroups.push_back(group->Find<GameListItemGroup>());
        gameListItemGroups.back()->data = *model;
        gameListItemGroups.back()->Init();
    }
    for (const Ref<GameListItemGroup>& group : gameListItemGroups)
        if (group->data.gameIds.empty())
            group->object->SetIndex(-1); // What can be played comes first.
    for (const Ref<Object>& list : further)
        list->SetIndex(-1);
}

void GameListPanl::KeepPosition()
{
    HOTFIX();
    const Vec3 place = mainContent->LocalAt();
    Preferences::SetText("GameListPanlPosition", fmt::format("({:.1f}, {:.1f}, {:.1f})", place.x, place.y, place.z));
}

// Where the child left the list for a game
Routine GameListPanl::RestorePosition()
{
    WAIT(EndOfFrame());
    const std::string place = Preferences::GetText("GameListPanlPosition");
    if (place.size() > 2)
        mainContent->SetLocalAt(MiscUtils::StrToV3(place.substr(1, place.size() - 2), ','));
}

// ---- Moving ----

bool GameListPanl::IsFar() const { return mainContent->At().y > *EternalAppObject::canvasHeight / 2; }

void GameListPanl::ScrollToTop()
{
    HOTFIX();
    scroll->SetFree(false);
    MoveTo(mainContent, {}, 0.2f).InRealTime().Then(this, [this] { scroll->SetFree(true); });
}

// ---- What was played ----

void GameListPanl::RefreshServerData()
{
    HOTFIX();
    MessageProcessor::Hear(this, protocol::REQUEST_GAME_LIST_S2C,
        [this](const protocol::Msg_S2C& answer, const auto&) { ShowData(answer.requestgamelist()); });
    MessageProcessor::RequestGameList(this, [this](const protocol::RequestGameList_S2C& answer) { ShowData(answer); });
}

static PerRun<protocol::RequestGameList_S2C> serverData;
static const HotModule::Word lastList { "GameListPanl.serverData", [](Ref<GameListPanl>) { return *serverData; } };

void GameListPanl::ShowData(const protocol::RequestGameList_S2C& data)
{
    serverData = data;
    const int recent = data.recentgamerecord_size();
    m_Obj_Zjzl->SetActive(recent > 0);
    noHaveItem->SetActive(recent == 0);
    for (int i = 0; i < int(gameListItems.size()); ++i) {
        gameListItems[i]->object->SetActive(i < recent);
        if (i >= recent)
            continue;
        const auto& record = data.recentgamerecord(i);
        gameListItems[i]->Init(record.gameid());
        gameListItems[i]->ShowProgress(record.maxlevelcount(), record.sumlevelcount());
    }
    Layout::Now(mainContent);
    for (const auto& list : data.gamelist())
        for (const Ref<GameListItemGroup>& group : gameListItemGroups)
            if (group->data.gameTypeId == list.ability())
                for (const auto& record : list.gamerecord())
                    group->ShowProgress(record.gameid(), record.maxlevelcount(), record.sumlevelcount());
}

// 亮亮 says hello.
void GameListPanl::Greet(Ref<Sound> voice)
{
    HOTFIX(voice);
    if (!voice)
        return;
    const int times = std::max(1, int(voice->Length() / 0.4f));
    for (size_t i = 0; i < voiceBars.size(); ++i) {
        Tween::FinishAll(*voiceBars[i]);
        ScaleTo(voiceBars[i], Vec3 { 1, 0.4f, 1 }, 0.2f).After(0.05f * float(i % 5)).Swing(times);
    }
}
