#include "pages/abilities/MoreTrainNode.h"
#include "account/NewGuideManager.h"
#include "account/UserInfoModel.h"
#include "framework/DataManager.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/GameReadyNode.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/TaskLists.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/abilities/GameItem.h"
#include "pages/abilities/HelpTip.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Scene.h"
#include "stage/ScrollView.h"
#include "widgets/UiEventListener.h"

COMPONENT(MoreTrainNode, Node)

void MoreTrainNode::Init()
{
    HOTFIX();
    Node::Init();
    MessageProcessor::Hear(this, protocol::REQUEST_TASK_GAMES_S2C,
        [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            if (data && question.requesttaskgames().taskid() == std::atoi(data->id.c_str()))
                REQUEST_TASK_GAMES_S2C(answer);
        });
    Scene::onFocus.Add(this, [this](bool isBack) { // It may be another day, with other games.
        if (isBack)
            REQUEST_TASK_GAMES_C2S();
    });
    UiEventListener::Get(btnHelp, "ButtonClick")->onClick.Set<&MoreTrainNode::OpenHelp>(this);
    UiEventListener::Get(btnStart, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        if (const auto next = DataManager::Instance().curTaskGame)
            StartGame(*next);
        else
            TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
    });
}

void MoreTrainNode::Open()
{
    HOTFIX();
    Node::Open();
    SingleGameManager::Instance().entryType = EntryType::MoreTrain;
    NewGuideManager::Instance().SendMessageUserAction(protocol::ACTION_TASK_GUIDE);
    DataManager& chosen = DataManager::Instance();
    chosen.curTaskGame = nullptr; // It may belong to another ability.
    if (!chosen.curAbilityData)
        chosen.curAbilityData = chosen.AbilitiesInOrder(UserInfoModel::Instance().Age()).front();
    data = chosen.curAbilityData;
    RefreshView();
    REQUEST_TASK_GAMES_C2S();
}

void MoreTrainNode::RefreshView()
{
    HOTFIX();
    icon->SetSprite(Sprite("GameAbility/" + data->iconId_L));
    titleText->SetText(data->title);
    desText->SetText(data->des);
}

// ---- Today's games ----

void MoreTrainNode::REQUEST_TASK_GAMES_C2S()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_TASK_GAMES_C2S);
    msg.mutable_requesttaskgames()->set_taskid(std::atoi(data->id.c_str()));
    TaskLists::Ask(this, msg, [this](const protocol::Msg_S2C& answer) { REQUEST_TASK_GAMES_S2C(answer); }, nullptr,
        { .how = Asking::UntilAnswered, .refused = [this](const protocol::CommonResult_S2C&) { ShowNoGames(); } });
}

void MoreTrainNode::ShowNoGames()
{
    HOTFIX();
    loading->SetActive(false);
    noGames->SetActive(true);
    btnStart->SetActive(false);
}

void MoreTrainNode::REQUEST_TASK_GAMES_S2C(const protocol::Msg_S2C& msg)
{
    HOTFIX(msg);
    UIUtils::DestroyChildren(gamesContent); // It may be told anew.
    const auto& games = msg.requesttaskgames().games();
    data->games.assign(games.begin(), games.end());
    if (games.empty()) {
        ShowNoGames();
        return WriteLog(LogKind::Error, "游戏列表为空或者没有数据，无法生成游戏列表");
    }

    loading->SetActive(false);
    int current = 0; // the one after the last that is done
    for (int i = 0; i < games.size(); ++i) {
        const Ref<Object> made = gameItem->object->Copy(gamesContent);
        made->SetActive(true);
        const Ref<GameItem> item = made->Find<GameItem>();
        item->data = std::make_unique<protocol::TaskGame>(games[i]);
        item->Init();
        if (games[i].isfinish())
            current = std::min(i + 1, games.size() - 1);
    }
    DataManager::Instance().curTaskGame = std::make_shared<protocol::TaskGame>(games[current]);
    // All that find room stand in the middle. More of them scroll, to the next one.
    const Ref<Object> view = gamesContent->Parent();
    gamesContent->SetSize({ view->Size().x, std::max(view->Size().y, Layout::WantedSize(*gamesContent).y) });
    view->Find<ScrollView>()->SetPart({ 0, 1 - float(current) / float(std::max(games.size() - 1, 1)) });
    Layout::Now(view);
}

void MoreTrainNode::StartGame(const protocol::TaskGame& game)
{
    HOTFIX(game);
    if (OfflineManager::Instance()->IsOffline())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000490");
    if (TaskLists::IsOutdated(game.recordid()))
        return REQUEST_TASK_GAMES_C2S(); // The list lay open over night.
    SingleGameManager::Instance().taskGames = data->games;
    if (game.isfinish())
        return TipManager::OpenTip(TipType::AlertTip, "ABILITY_TRAINED_TODAY");
    GameReadyNode::OpenGameReadyNode(
        game.gameid(), protocol::GAME_MODE_TASK, {}, game.recordid(), std::atoi(data->id.c_str()));
}

void MoreTrainNode::OpenHelp()
{
    HOTFIX();
    helpTip->data = data;
    helpTip->Open();
}

// The result of a game that was played before the list opened
static const MessageProcessor::Arrival played { protocol::REPORT_GAME_SETTLE_S2C,
    [](const protocol::Msg_S2C&) {
        if (const Ref<MoreTrainNode> list = NodeManager::GetNode<MoreTrainNode>())
            list->REQUEST_TASK_GAMES_C2S();
    } };
