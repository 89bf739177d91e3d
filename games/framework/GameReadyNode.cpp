/*
 * Prepares the start of a game in one of two ways, depending on gameModel: free play lists levels
 * and frames one of them, a task shows its row of games and binds the start button to a level.
 * SetTitle branches into AskLevels or ShowTask. Both first show what the device knows, then ask
 * the server and work its answer in. Every start ends in SingleGameManager's RequestStartGame, and
 * between them chooseGame and IsStarting keep a second press from starting twice.
 */
#include "games/framework/GameReadyNode.h"
#include "framework/AudioManager.h"
#include "framework/DisplayTexts.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/PageManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/GameLvIndex.h"
#include "games/framework/GamePage.h"
#include "games/framework/LevelGroups.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/TaskLists.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include "utils/StringUtils.h"
#include "widgets/PanelScrollRect.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(GameReadyNode, Node)

GameReadyNode::GameReadyNode()
    : gameModel(protocol::GAME_MODE_FREE)
{
}
GameReadyNode::~GameReadyNode() = default;

// Registered once for the program, not by each node, so it looks up the open node whenever an
// answer comes. With none open, the answer is dropped here.
[[maybe_unused]] static const MessageProcessor::Arrival actions { protocol::REQUEST_USER_ACTION_S2C,
    [](const protocol::Msg_S2C& answer) {
        if (const Ref<GameReadyNode> node = NodeManager::GetNode<GameReadyNode>())
            node->RequestUserAction(answer);
    } };

Ref<GameReadyNode> GameReadyNode::OpenGameReadyNode(int gameId, protocol::GameMode gameMode,
    const std::vector<protocol::TaskItem>& items, int64_t taskRecordId, int taskId)
{
    HOTFIX_STATIC(gameId, gameMode, items, taskRecordId, taskId);
    const Ref<GameReadyNode> node = NodeManager::OpenFloatNode<GameReadyNode>();
    if (!node)
        return nullptr;
    // These three come before SetTitle, which already reads the mode to pick its branch and, for a
    // task, sends the ids to the server.
    node->gameModel = gameMode;
    node->taskRecordId = taskRecordId;
    node->taskId = taskId;
    node->SetTitle(gameId, items);
    AudioManager::PlayCommon(fmt::format("GameReady{}", gameId));
    return node;
}

// Goes by this screen's own mode. Close asks SingleGameManager's IsTask instead, which is a
// separate question.
bool GameReadyNode::IsTask() const
{
    return gameModel == protocol::GAME_MODE_TASK || gameModel == protocol::GAME_MODE_TRAINING_CAMP_TASK;
}

void GameReadyNode::Init()
{
    HOTFIX();
    Node::Init();
    // Mode and game id are read when an answer arrives, not when the listener is set up, so a
    // later SetTitle still counts. Answers about another game are ignored.
    MessageProcessor::Hear(
        this, protocol::REQUEST_GAME_LEVEL_RECORD_S2C, [this](const protocol::Msg_S2C& answer, const auto&) {
            if (!IsTask() && answer.requestgamelevelrecord().gameid() == mGameId)
                InitlvItems(answer.requestgamelevelrecord());
        });
    MessageProcessor::Hear(
        this, protocol::REQUEST_TASK_GAME_DETAIL_S2C, [this](const protocol::Msg_S2C& answer, const auto&) {
            if (IsTask() && answer.requesttaskgamedetail().c2s().gameid() == mGameId)
                OpenGame(answer.requesttaskgamedetail().gamelevel());
        });
    m_TaskProgress->SetFilled(0);
    UiEventListener::Get(guideMask)->onClick.Set(this, [this](Ref<Object>) {
        guideMask->SetActive(false);
        handObj->SetActive(false);
    });
    UiEventListener::Get(btnUnfold)->onClick.Set<&GameReadyNode::ClickUnfold>(this);
    // The -1 only has to differ from 0: OpenTeaching tests lv for zero and otherwise starts at
    // level 1.
    UiEventListener::Get(btnTeaching, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) {
        OpenTeaching(mGameId, -1, true);
    });
    scrollRectCenter->onItemChanged.Add<&GameReadyNode::CenterChange>(this);
    // StartTask and StartLevel clear chooseGame. When a start comes to nothing, this sets it
    // again; without it the buttons would stay dead.
    SingleGameManager::Instance().onNotStarted.Add(this, [this] { chooseGame = true; });
}

// Sends one action per request. The answer doesn't come back here but to RequestUserAction, by way
// of the static listener above.
static void AskActions(protocol::ActionType type, const std::string& param = {})
{
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_ACTION_C2S);
    protocol::Action& action = *msg.mutable_requestuseraction()->add_actions();
    action.set_type(type);
    if (!param.empty())
        action.set_param(param);
    MessageProcessor::SendHttpMessage(msg);
}

// The user id leads the key, so accounts sharing a device each have their own guide: user 7 and
// step 02 give 7FirstGuideObjGameTaskListNode02.
static std::string GuideKey(std::string_view step)
{
    return fmt::format("{}FirstGuideObjGameTaskListNode{}", *Session::userId, step);
}

void GameReadyNode::Open()
{
    HOTFIX();
    Node::Open();
    // Asks only while step 01 is stored and 02 is not. RequestUserAction stores 02 once it has
    // shown the hand, which ends the asking.
    if (Preferences::Has(GuideKey("01")) && !Preferences::Has(GuideKey("02")))
        AskActions(protocol::ACTION_NEW_TASK);
}

void GameReadyNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

// ---- What it shows ----

void GameReadyNode::SetTitle(int gameId, const std::vector<protocol::TaskItem>& items)
{
    HOTFIX(gameId, items);
    mGameId = gameId;
    nowItems = items;
    SingleGameManager& games = SingleGameManager::Instance();
    const std::string id = std::to_string(mGameId);
    levelGroups->Open(mGameId);
    lv->SetActive(!IsTask());
    teskParent->SetActive(IsTask());
    const bool hasTeaching = SingleGameManager::HasTeaching(mGameId);
    btnTeaching->SetActive(hasTeaching);
    // Without a tutorial button beside it, the start button goes to x 0 and keeps its height.
    if (!hasTeaching)
        btnResult->SetAt({ 0, btnResult->At().y });
    icon->SetSprite(GetSpriteByDefaultAB("gameready_icon_" + id));
    gameNameTxt->SetText(games.GetGameName(id));
    typeTxt->SetText(games.GetGameAbilityIDByGameIdName(id));
    const auto shades = RuntimeTool::BrainColor(std::atoi(games.GetGameAbilityIDByGameId(id).c_str()));
    typeIcon->colorLeft = shades[0];
    typeIcon->colorRight = shades[1];
    typeIcon->Refresh();

    SetTheoryTexts(mGameId);

    // The slots are fixed and the options vary: two options in four slots fill the first two and
    // hide the others. Options beyond the last slot are not shown.
    const std::vector<std::string> options = Util::StringUtils::Split(games.GetGameTrainOption(id), ',');
    for (size_t i = 0; i < skilItems.size(); ++i) {
        const bool isThere = i < options.size();
        skilItems[i]->object->SetActive(isThere);
        skilItemNames[i]->object->SetActive(isThere);
        if (isThere) {
            skilItems[i]->SetSprite(games.GetGameTrainOptionImg(options[i]));
            skilItemNames[i]->SetText(games.GetGameTrainOptionName(options[i]));
        }
    }
    chooseGame = true;
    // PlayGame reads freeMaxLevel at the moment of the press, so one binding serves for all
    // levels. A task's button is bound in OpenGame, again for each level it is told.
    if (!IsTask())
        UiEventListener::Get(btnResult, "ButtonClick")->onClick.Set<&GameReadyNode::PlayGame>(this);

    // The device's own record decides first; when online, the server's answer in RequestUserAction
    // may overrule it.
    IsOpenTeach = !SingleGameManager::GetGameFinishTeach(mGameId);
    if (IsOpenTeach && !OfflineManager::Instance()->IsOffline())
        AskActions(protocol::ACTION_TASK_GAME_TEACHING, id);
    if (IsTask())
        ShowTask();
    else
        AskLevels();
}

// Both labels hold the whole text and just one of them is active, so unfolding is a mere swap.
void GameReadyNode::SetTheoryTexts(int gameId)
{
    HOTFIX(gameId);
    longTheory->SetText(SingleGameManager::Instance().GetGameTheoryIntroduce(std::to_string(gameId)));
    shortTheory->SetText(longTheory->Text()); // It ends after two lines.
    longTheory->object->SetActive(true);
    shortTheory->object->SetActive(false);
}

// The games of the task, lit up to the one that comes now
void GameReadyNode::ShowTask()
{
    HOTFIX();
    SingleGameManager& games = SingleGameManager::Instance();
    const bool isExtra = games.entryType == EntryType::MoreTrain;
    // An extra training may be opened without a list. It is then built from the manager's games,
    // with no more than the two ids that the code below needs.
    if (isExtra && nowItems.empty())
        for (const protocol::TaskGame& game : games.taskGames) {
            protocol::TaskItem& item = nowItems.emplace_back();
            item.set_gameid(game.gameid());
            item.set_recordid(game.recordid());
        }
    // The record is looked for first because it tells entries apart even if a game is listed
    // twice; the game id would find the first of them.
    auto found = std::ranges::find(nowItems, taskRecordId, &protocol::TaskItem::recordid);
    if (found == nowItems.end()) // It was opened without one.
        found = std::ranges::find(nowItems, mGameId, &protocol::TaskItem::gameid);
    // If neither search finds anything, current equals the size of the list: no game is enlarged,
    // none is pale, and the bar below is full.
    const size_t current = size_t(found - nowItems.begin());
    for (size_t i = 0; i < taskIcons.size(); ++i) {
        const Ref<Object> sign = taskIcons[i]->object->Parent();
        sign->Parent()->SetActive(i < nowItems.size());
        if (i >= nowItems.size())
            continue;
        const std::string id = std::to_string(nowItems[i].gameid());
        const bool isAlike = isExtra || gameModel == protocol::GAME_MODE_TRAINING_CAMP_TASK; // All train the same.
        // The tens of the ability id choose the sprite: 30 gives 3 and so taskSps[2]. An id below
        // 10, or text that is no number, gives 0 and an empty sprite. An ability beyond the list
        // makes at() throw.
        const size_t ability = size_t(std::atoi(games.GetGameAbilityIDByGameId(id).c_str())) / 10;
        taskIcons[i]->SetSprite(isAlike ? games.GetGameIcon(id) : ability ? taskSps.at(ability - 1) : Sprite());
        constexpr Color pale { 0.8f, 0.72f, 0.84f, 0.45f };
        taskIcons[i]->SetColor(i > current ? pale : Color());
        sign->SetScale(i == current ? 1.22f : 1);
        sign->Child("Glow")->SetActive(i == current);
        taskGmaeNames[i]->SetText(isAlike ? games.GetGameName(id) : games.GetGameAbilityIDByGameIdName(id));
        // The comparison serves as an index: 0 up to the current game, 1 for later ones. The list
        // of colours must therefore hold two.
        taskGmaeNames[i]->SetColor(colors.at(i > current));
    }
    // Counts the games already behind: at the second of three the bar stands at 1/3. An empty list
    // is left out, as it would divide by zero.
    if (!nowItems.empty())
        m_TaskProgress->SetFilled(float(current) / float(nowItems.size()));
    games.taskItems = nowItems;

    // The device's guess is bound at once, so the button works while the server is still being
    // asked. Its answer then binds the level it names.
    OpenGame(FreeLevels::Next(mGameId));
    if (!MiscUtils::IsNetworkConnecting())
        return; // The server chooses the level when it starts.
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_TASK_GAME_DETAIL_C2S);
    protocol::RequestTaskGameDetail_C2S& detail = *msg.mutable_requesttaskgamedetail();
    detail.set_gameid(mGameId);
    detail.set_gamemode(gameModel);
    detail.set_taskrecordid(taskRecordId);
    detail.set_taskid(taskId);
    const auto answered = [this](const protocol::Msg_S2C& answer) {
        OpenGame(answer.requesttaskgamedetail().gamelevel());
    };
    MessageProcessor::Await(this, msg, answered, nullptr, { .how = Asking::UntilAnswered });
}

// Which label is active is the only record of the state: if the short one shows, the long one
// takes its place and the arrow turns to -90.
void GameReadyNode::ClickUnfold()
{
    HOTFIX();
    const bool isShort = shortTheory->object->IsActive();
    longTheory->object->SetActive(isShort);
    shortTheory->object->SetActive(!isShort);
    btnUnfold->SetAngle(isShort ? -90 : 90);
}

void GameReadyNode::RequestUserAction(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    // One answer may carry several actions, so each is looked at by itself. A finished new-task
    // action shows no hand.
    for (const protocol::ActionStatus& status : answer.requestuseraction().actions()) {
        if (status.action().type() == protocol::ACTION_TASK_GAME_TEACHING)
            IsOpenTeach = !status.finish();
        if (status.action().type() != protocol::ACTION_NEW_TASK || status.finish())
            continue;
        handObj->SetActive(true);
        guideMask->SetActive(true);
        // Open asks only whether this key exists, so what is stored under it doesn't matter.
        Preferences::SetText(GuideKey("02"), "");
        SingleGameManager::ReportAction(protocol::ACTION_NEW_TASK, true);
    }
}

// ---- Starting ----

void GameReadyNode::PlayGame()
{
    HOTFIX();
    SingleGameManager& games = SingleGameManager::Instance();
    if (games.IsStarting())
        return;
    // The flag lives in the shared manager and OpenTeaching sets it, so an earlier tutorial would
    // otherwise turn this start into one as well.
    games.isTeaching = false;
    beforeFreeGame();
    games.RequestStartGame(gameModel, mGameId, freeMaxLevel);
}

void GameReadyNode::OpenGame(int level)
{
    HOTFIX(level);
    // The level is captured by value, so a press starts the one last given to OpenGame.
    UiEventListener::Get(btnResult, "ButtonClick")->onClick.Set(this, [this, level](Ref<Object>) {
        if (chooseGame)
            SingleGameManager::WithNetwork(this, [this, level] { StartTask(level); });
    });
}

void GameReadyNode::StartTask(int level)
{
    HOTFIX(level);
    // The wait for the network lies between the press and this call, and another start may have
    // begun meanwhile; the button's own test is not enough.
    if (SingleGameManager::Instance().IsStarting())
        return;
    if (TaskLists::IsOutdated(taskRecordId))
        return Close(true); // to today's games
    chooseGame = false;
    SingleGameManager::Instance().isTeaching = false;
    SingleGameManager::Instance().RequestStartGame(gameModel, mGameId, level, taskRecordId, taskId);
}

void GameReadyNode::StartLevel(int level)
{
    HOTFIX(level);
    // Tests and clears in one step, so a second call does nothing until SetTitle or onNotStarted
    // sets the flag again.
    if (std::exchange(chooseGame, false))
        SingleGameManager::Instance().RequestStartGame(protocol::GAME_MODE_FREE, mGameId, level);
}

void GameReadyNode::OpenTeaching(int gameId, int lv, bool isOpenfromGameReady)
{
    HOTFIX(gameId, lv, isOpenfromGameReady);
    if (!lv || !chooseGame || SingleGameManager::Instance().IsStarting())
        return;
    // Everything is captured by value because WithNetwork may run this after OpenTeaching has
    // returned.
    const auto open = [=, this] {
        SingleGameManager& starter = SingleGameManager::Instance();
        starter.isTeaching = true;
        starter.isOpenTeachingFromGameReady = isOpenfromGameReady;
        // A tutorial is started as a free game even out of a task. This flag keeps the difference,
        // and GameSettleNode chooses its panel by it afterwards.
        starter.IsTaskTeaching = IsTask();
        beforeFreeGame();
        starter.RequestStartGame(protocol::GAME_MODE_FREE, gameId, 1, taskRecordId);
    };
    gameModel == protocol::GAME_MODE_TEST ? SingleGameManager::WithNetwork(this, open) : open();
}

void GameReadyNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    Node::Close(isActiveClose);
    // Calls off a start that is still under way, so that no game begins once this screen is
    // closed.
    SingleGameManager::Instance().CancelStart();
    // Only with a GamePage beneath is there a game to leave. In a task the way then leads to the
    // main page with its list; in free play nothing more happens.
    if (!PageManager::Instance->GetPage<GamePage>())
        return;
    if (SingleGameManager::Instance().IsTask())
        SingleGameManager::openMainPage(SingleGameManager::Instance().TaskList());
}

// ---- The levels, ten to a page ----

// What this device knows to be open is open at once. The server has a second to say which level comes next: the frame
// never leaps.
void GameReadyNode::AskLevels()
{
    HOTFIX();
    ShowLevels();
    if (!MiscUtils::IsNetworkConnecting()) {
        OfferLevel();
        return ReturnToSpecial();
    }
    // Timer and answer race to frame a level. Whichever is second finds isFramed set and leaves
    // the frame alone, though a late answer still updates the stars.
    AfterReal(1, [this] { OfferLevel(); });
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_GAME_LEVEL_RECORD_C2S);
    msg.mutable_requestgamelevelrecord()->set_gameid(mGameId);
    const auto answered = [this](const protocol::Msg_S2C& answer) {
        // Comes before ReturnToSpecial, because OpenSpecialNode hands on the gameLevelStatus that
        // is filled here.
        InitlvItems(answer.requestgamelevelrecord());
        ReturnToSpecial();
    };
    MessageProcessor::Await(this, msg, answered, nullptr, { .how = Asking::UntilAnswered });
}

void GameReadyNode::ReturnToSpecial()
{
    AfterReal(0.1f, [this] {
        if (SingleGameManager::Instance().isOpenSpecial && IsOpenSpecial()) // The child comes back from one.
            OpenSpecialNode();
    });
}

void GameReadyNode::InitlvItems(const protocol::RequestGameLevelRecord_S2C& record)
{
    HOTFIX(record);
    // Must come before ShowLevels, which reads the stars back from OutLineGameManager and never
    // sees the record itself.
    OutLineGameManager::Instance()->KeepLevels(record);
    ShowLevels();
    OfferLevel();
}

void GameReadyNode::ShowLevels()
{
    HOTFIX();
    const int count = SingleGameManager::CountLevels(mGameId), open = FreeLevels::Open(mGameId);
    gameLevelStatus.clear();
    // A level with 0 stars counts as not won and gets no entry, so the size of the list is also
    // the number of levels done.
    for (int level = 1; level <= count; ++level)
        if (const int star = OutLineGameManager::Instance()->GetStar(level, mGameId)) {
            protocol::GameLevelStatus& won = gameLevelStatus.emplace_back();
            won.set_gamelevel(level);
            won.set_star(star);
        }
    UpdateProgressDisplay(int(gameLevelStatus.size()), count);
    // Taken before freeMaxLevel may change, to tell below whether the page has moved. Levels count
    // from 1: level 10 lies on page 0, level 11 on page 1. The initial 0 also gives page 0, since
    // -1 / 10 rounds towards zero.
    const int page = (freeMaxLevel - 1) / 10;
    if (!isFramed)
        freeMaxLevel = FreeLevels::Next(mGameId);
    const int nextPage = (freeMaxLevel - 1) / 10;
    // True on the first showing, or when the number of levels has changed. The routine scrolls by
    // itself, hence the return. A last argument of 0 matches no level, so nothing is framed yet.
    if (std::ssize(lvitems) != count) {
        UIUtils::DestroyChildren(LvParentroot);
        UIUtils::DestroyChildren(IndexRoot);
        lvitems.clear();
        Start(CreateLevelPagesRoutine(count, nextPage, open, isFramed ? freeMaxLevel : 0));
        return;
    }
    const Stars stars = BuildLevelStarMap(gameLevelStatus);
    for (const Ref<NewGameLvItem>& item : lvitems) { // The child may be turning the pages.
        const auto won = stars.find(item->lvindex);
        item->Init(open, won == stars.end() ? 0 : won->second, isFramed ? freeMaxLevel : 0);
    }
    // Scrolls only if the next level lies on another page; otherwise every answer would pull back
    // a child who has turned on.
    if (nextPage != page)
        UpdateScrollPosition(nextPage);
}

void GameReadyNode::OfferLevel()
{
    HOTFIX();
    if (!isFramed)
        ChooseLevel(freeMaxLevel);
}

// If a level is listed twice, emplace keeps the first entry.
GameReadyNode::Stars GameReadyNode::BuildLevelStarMap(const std::vector<protocol::GameLevelStatus>& enabled)
{
    HOTFIX_STATIC(enabled);
    Stars stars;
    for (const protocol::GameLevelStatus& level : enabled)
        stars.emplace(level.gamelevel(), level.star());
    return stars;
}

void GameReadyNode::UpdateProgressDisplay(int done, int total)
{
    HOTFIX(done, total);
    progressText->SetText(fmt::format("{}/{}", done, total));
}

Routine GameReadyNode::CreateLevelPagesRoutine(int count, int page, int maxLevel, int lastLevel)
{
    HOTFIX_ROUTINE(count, page, maxLevel, lastLevel);
    // Rounds up: 23 levels make 3 pages. After every tenth page the routine waits for the next
    // frame, which spreads long lists over several.
    const int pages = (count + 9) / 10;
    for (int p = 0; p < pages; ++p) {
        CreateSinglePage(p, maxLevel, lastLevel, count);
        if (p % 10 == 9)
            WAIT(NextFrame());
    }
    // The new pages need their places before one of them can be centred. With no levels the target
    // is page -1, which has no child, so nothing scrolls.
    Layout::Now(LvParentroot);
    UpdateScrollPosition(std::min(page, pages - 1));
}

void GameReadyNode::CreateSinglePage(int page, int maxLevel, int lastLevel, int count)
{
    HOTFIX(page, maxLevel, lastLevel, count);
    const Stars stars = BuildLevelStarMap(gameLevelStatus);
    const Ref<Object> made = LvParent->Copy(LvParentroot);
    // The page number is the name of page and dot alike. UpdateScrollPosition and MarkSelectedPage
    // find them by it, and CenterChange turns it back into a number.
    made->name = std::to_string(page);
    // Each page is as wide as the area around the root, whatever the template's width; the height
    // stays the template's.
    made->SetSize({ LvParentroot->Parent()->Area().Width(), made->Size().y });
    made->SetActive(true);
    const Ref<Object> dot = index->Copy(IndexRoot);
    dot->name = made->name;
    dot->SetActive(true);
    // The last page may be short: page 2 of 23 levels runs from 21 to 23.
    for (int level = 10 * page + 1; level <= std::min(10 * page + 10, count); ++level) {
        const Ref<NewGameLvItem> item = LvItemTemplate->Copy(made)->Find<NewGameLvItem>();
        item->object->SetActive(true);
        item->lvindex = level;
        const auto won = stars.find(level);
        item->Init(maxLevel, won == stars.end() ? 0 : won->second, lastLevel);
        lvitems.push_back(item);
    }
}

void GameReadyNode::UpdateScrollPosition(int page)
{
    HOTFIX(page);
    if (const Ref<Object> shown = LvParentroot->Child(std::to_string(page))) {
        scrollRectCenter->SetCenter(shown, false);
        MarkSelectedPage(page);
    }
}

void GameReadyNode::MarkSelectedPage(int page)
{
    HOTFIX(page);
    // Pages past the last dot mark the last one.
    const std::string shown = std::to_string(std::min(page, IndexRoot->ChildCount() - 1));
    for (const Ref<Object>& dot : IndexRoot->Children())
        dot->Find<GameLvIndex>()->SetSelect(dot->name == shown);
}

void GameReadyNode::CenterChange(Ref<Object> page)
{
    HOTFIX(page);
    MarkSelectedPage(std::atoi(page->name.c_str()));
}

bool GameReadyNode::IsOpenSpecial() const { return SingleGameManager::HasSpecialLevels(mGameId); }

void GameReadyNode::OpenSpecialNode()
{
    HOTFIX();
    if (OfflineManager::Instance()->IsOffline())
        openSpecial(mGameId, {}, FreeLevels::Won(mGameId));
    else
        openSpecial(mGameId, gameLevelStatus, {});
}

// Used for the child's choice and for OfferLevel alike. From here on ShowLevels leaves
// freeMaxLevel alone, and PlayGame starts this level.
void GameReadyNode::ChooseLevel(int level)
{
    HOTFIX(level);
    isFramed = true;
    freeMaxLevel = level;
    for (const Ref<NewGameLvItem>& item : lvitems)
        item->SetSelect(item->lvindex == level);
}
