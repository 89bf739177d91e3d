/*
 * Builds the list of a game's levels and fills in locks and stars from the server or from the
 * device. OpenLVListNode sets the game and calls Fill, which copies the groups and then goes
 * either to OfflineFill or to Send, whose answer arrives in OnlineFill. Both fillings end in
 * ScrollTo, which makes the list visible. A tapped level goes to StartLevel, where ChooseGame lets
 * one start through at a time. The special levels open in a node of their own, with the same
 * results.
 */
#include "pages/levels/GameLVListNode.h"
#include "framework/NodeManager.h"
#include "games/framework/GameReadyNode.h"
#include "games/framework/SingleGameManager.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/levels/SpecialNode.h"
#include "stage/Driver.h"
#include "stage/Layout.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(GameLVListNode, Node)

// Nothing in the app leads here; scripts and modules do.
static Ref<GameLVListNode> OpenLevels(int gameId) { return GameLVListNode::OpenLVListNode(gameId); }
static const Driver::Word open { "open_levels", OpenLevels };
static const HotModule::Word openFromModule { "GameLVListNode.OpenLVListNode", OpenLevels };

GameLVListNode::GameLVListNode() = default;
GameLVListNode::~GameLVListNode() = default;

// Gives null if the node can't be opened. The game must be set before Fill, which reads the
// groups, the locks and the title by it.
Ref<GameLVListNode> GameLVListNode::OpenLVListNode(int gameId)
{
    HOTFIX_STATIC(gameId);
    NodeManager::CloseNode<GameLVListNode>(false); // that of another game
    const Ref<GameLVListNode> node = NodeManager::OpenNode<GameLVListNode>();
    if (!node)
        return nullptr;
    node->gameId = gameId;
    node->Fill();
    return node;
}

void GameLVListNode::Init()
{
    HOTFIX();
    Node::Init();
    // A start that came to nothing frees the list for another tap; without this StartLevel would
    // stay shut after the first one.
    SingleGameManager::Instance().onNotStarted.Add(this, [this] { ChooseGame = true; });
    // The game is read at the tap and not here, since OpenLVListNode sets it only after opening
    // the node.
    UiEventListener::Get(btnTeach, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        GameReadyNode::OpenGameReadyNode(gameId, protocol::GAME_MODE_FREE);
    });
    UiEventListener::Get(specialBtn, "ButtonClick")->onClick.Set<&GameLVListNode::OpenSpecialNode>(this);
}

void GameLVListNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

// A start that was asked for may still be on its way, so it is called off along with the list.
void GameLVListNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    Node::Close(isActiveClose);
    SingleGameManager::Instance().CancelStart();
}

void GameLVListNode::Fill()
{
    title->SetText(SingleGameManager::Instance().GetGameName(std::to_string(gameId)));
    // Groups and locks are read before anything else uses them: the loop below needs the groups,
    // and both ways of filling ask levels what is open.
    levels.ReadGroups(gameId);
    levels.ReadLock(gameId, FreeLevels::AgeOfChild());
    for (const HardGroupModel& model : levels.groups) {
        if (!model.IsDisplay)
            continue;
        const Ref<Object> made = groupTf->Copy(groupParent);
        made->SetActive(true);
        hardGroups.push_back(made->Find<HardGroup>());
        hardGroups.back()->Init(model.minLv, model.maxLv);
        for (const Ref<LvItem>& item : hardGroups.back()->lvItems) {
            item->onChosen.Add<&GameLVListNode::StartLevel>(this);
            lvItems.push_back(item);
        }
    }
    specialBtn->SetActive(IsOpenSpecial());
    if (OfflineManager::Instance()->IsOffline())
        OfflineFill(0.6f);
    else
        Send();
    // The flag is only looked at here. SpecialNode::SelectType takes it back once it has used it
    // to choose the tab.
    AfterReal(0.1f, [this] {
        if (IsOpenSpecial() && SingleGameManager::Instance().isOpenSpecial) // The child comes back from one.
            OpenSpecialNode();
    });
}

// Listens for records as well as awaiting the answer to its own request, so a record that comes
// after the list was filled from the device can still replace that. Records of other games are
// passed over.
void GameLVListNode::Send()
{
    MessageProcessor::Hear(
        this, protocol::REQUEST_GAME_LEVEL_RECORD_S2C, [this](const protocol::Msg_S2C& answer, const auto&) {
            if (answer.requestgamelevelrecord().gameid() == gameId)
                OnlineFill(answer);
        });
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_GAME_LEVEL_RECORD_C2S);
    msg.mutable_requestgamelevelrecord()->set_gameid(gameId);
    MessageProcessor::Await(
        this, msg, [this](const protocol::Msg_S2C& answer) { OnlineFill(answer); },
        [this] { OfflineFill(0.2f); }, // What is known on this device is better than nothing.
        { .how = Asking::UntilAnswered });
}

void GameLVListNode::OfflineFill(float delay)
{
    const OutLineGameManager::Model won = FreeLevels::Won(gameId);
    const int next = FreeLevels::Open(gameId);
    for (const Ref<LvItem>& item : lvItems)
        item->InitOffline(levels, won, next);
    Start(ScrollTo(next, delay));
}

// Can run more than once for the same list, since it only sets the items that Fill has made. The
// record is also kept on the device, and the levels in it stay in gameLevelStatus for
// OpenSpecialNode.
void GameLVListNode::OnlineFill(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    const protocol::RequestGameLevelRecord_S2C& record = answer.requestgamelevelrecord();
    OutLineGameManager::Instance()->KeepLevels(record);
    gameLevelStatus.assign(record.enablelevels().begin(), record.enablelevels().end());
    // If the server has enabled levels up to 3 but 5 are open from the start, the list begins at
    // 5; with 8 from the server it begins at 8.
    const int next = std::max(record.enablemaxlevel(), levels.OpenFromTheStart());
    std::vector<int> enabled;
    for (const protocol::GameLevelStatus& level : gameLevelStatus)
        enabled.push_back(level.gamelevel());
    for (const Ref<LvItem>& item : lvItems) {
        const int level = item->lvIdNum;
        // A level that isn't in the record has no stars, but it can still be open: by the highest
        // enabled level or by the rules in levels.
        const auto won = std::ranges::find(gameLevelStatus, level, &protocol::GameLevelStatus::gamelevel);
        item->Init(level <= record.enablemaxlevel() || levels.IsOpen(level, enabled),
            won == gameLevelStatus.end() ? 0 : won->star(), level, gameId, level == next, false);
    }
    Start(ScrollTo(next, 0.2f));
}

Routine GameLVListNode::ScrollTo(int level, float delay)
{
    WAIT(Seconds(delay));
    // The new groups need their places before these are read below. The fade comes before the
    // early return, so that the list also appears when there is nothing to scroll.
    Layout::Now(groupParent);
    FadeTo(content, 1, 0.2f);
    const auto group = std::ranges::find_if(
        hardGroups, [level](const auto& one) { return one->minLv <= level && level <= one->maxLv; });
    if (group == hardGroups.end() || group == hardGroups.begin())
        co_return;
    // With the first group at -100 and the wanted one at -700, top is 600. If the list is 2000
    // high in an area of 1500, it stops at 500, so that no gap opens below the last level. A list
    // shorter than its area would make most negative, hence the lower bound of 0.
    const float top = hardGroups.front()->object->At().y - (*group)->object->At().y;
    const float most = groupParent->Size().y - groupParent->Parent()->Area().Height();
    groupParent->SetAt({ groupParent->At().x, std::clamp(top, 0.f, std::max(most, 0.f)) });
}

// The first tap takes ChooseGame away, so further taps do nothing until onNotStarted gives it
// back.
void GameLVListNode::StartLevel(int level)
{
    HOTFIX(level);
    if (std::exchange(ChooseGame, false))
        SingleGameManager::Instance().RequestStartGame(protocol::GAME_MODE_FREE, gameId, level);
}

bool GameLVListNode::IsOpenSpecial() const
{
    HOTFIX();
    return SingleGameManager::HasSpecialLevels(gameId);
}

// Offline the results won on the device go along and the list of enabled levels is empty; online
// it is the levels of the last record.
void GameLVListNode::OpenSpecialNode()
{
    HOTFIX();
    if (OfflineManager::Instance()->IsOffline())
        SpecialNode::OpenSepcialNode(gameId, {}, FreeLevels::Won(gameId));
    else
        SpecialNode::OpenSepcialNode(gameId, gameLevelStatus);
}
