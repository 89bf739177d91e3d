#include "games/framework/SingleGameRootNode.h"
#include "framework/AudioManager.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/InputUtils.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "games/framework/Answer.h"
#include "games/framework/BriefTeach.h"
#include "games/framework/DownloadedTables.h"
#include "games/framework/GameMenuNode.h"
#include "games/framework/GameSpeech.h"
#include "games/framework/SingleGameManager.h"
#include "net/OfflineManager.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/SafeAreaMoveDown.h"
#include <fmt/format.h>

COMPONENT(SingleGameRootNode, Node)

static const Filler light(RuntimeTool::lightScreen, []() -> Ref<Object> {
    const Ref<SingleGameRootNode> root = SingleGameManager::Instance().gameRootNode;
    return root ? root->object->Child("LightScreen") : nullptr;
});

void SingleGameRootNode::UIAdapt()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, 20);
}

void SingleGameRootNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void SingleGameRootNode::PhysicClose()
{
    HOTFIX();
    if (!currentGame || !currentGame->OnBackKey())
        GameMenuNode::OpenMenu();
}

// ---- Making the game ----

void SingleGameRootNode::CreateGame(int gameId, int level, std::string_view gameName)
{
    HOTFIX(gameId, level, gameName);
    SingleGameManager& manager = SingleGameManager::Instance();
    gameCommonPnl->gameRootNode = this;
    if (manager.isTeaching) {
        gameCommonPnl->object->SetActive(false);
        currentTeachStep = LoadGameTeachingTemplate(gameId, manager.IsTeach(gameId, level));
        if (!currentTeachStep)
            GiveUp();
        return;
    }
    DownloadedTables::Check(gameId);
    currentGame = LoadSingleGameTemplate(gameId);
    if (!currentGame)
        return GiveUp();
    manager.currentGame = currentGame;
    gameCommonPnl->object->SetActive(true);
    currentGame->object->SetIndex(0);
    try {
        currentGame->GameInit(gameId, level);
    } catch (const std::exception& error) {
        return BeginAnew(error.what());
    }
    UIUtils::DelayExecuteAction(0.05f, [game = currentGame, gameId, level] {
        if (game)
            game->gameRoot->GameStart(gameId, level);
    });
}

// It cannot be opened: the child gets back to where games are chosen.
void SingleGameRootNode::GiveUp()
{
    Close(true);
    SingleGameManager::Instance().isTeaching = false;
    SingleGameManager::openMainPage(InterfaceType::None);
    TipManager::OpenTip(TipType::SimpleTip, "30012000370");
}

// No board can be made of what the tables say. The app's own ones are good.
void SingleGameRootNode::BeginAnew(const std::string& why)
{
    const int game = currentGame->gameId, level = currentGame->gameLevel;
    WriteLog(LogKind::Error, fmt::format("level {} of game {}: {}", level, game, why));
    if (DownloadedTables::SetAside(game)) {
        currentGame->object->Destroy();
        return CreateGame(game, level, SingleGameManager::Instance().gameName);
    }
    SingleGameManager::Instance().GameExit(false, false); // The page that opens closes all tips.
    TipManager::OpenTip(TipType::SimpleTip, "30012000520", 3);
}

Ref<SingleGameBase> SingleGameRootNode::LoadSingleGameTemplate(int gameId)
{
    HOTFIX(gameId);
    for (const Ref<SingleGameBase>& game : gamePnl->FindAllBelow<SingleGameBase>(Object::WithHidden))
        if (game->gameId == gameId)
            return game;
    const std::string name = fmt::format("SingleGame{}", gameId), folder = "Game/SingleGame/" + name;
    const SpriteBundle sprites = BundleManager::GetSpriteBundle("DefaultLoad", folder);
    const Ref<Object> made = BundleManager::GetSceneObjectByUI(folder + "/Prefab/" + name);
    if (!made)
        return nullptr;
    made->name = name;
    const Ref<SingleGameBase> game = made->Find<SingleGameBase>();
    if (!game) {
        WriteLog(LogKind::Error, "找不到预制体上包含的SingleGameBase组件: " + name);
        made->Destroy();
        return nullptr;
    }
    game->SpriteAB = sprites;
    game->gameRoot = this;
    FrameworkNecessaryUtils::AttachAndReset(made, gamePnl);
    return game;
}

Ref<Object> SingleGameRootNode::LoadGameTeachingTemplate(int gameId, int index)
{
    HOTFIX(gameId, index);
    std::string name = fmt::format("Game{}Teaching", gameId);
    if (const std::string later = name + "_1"; // for what comes with later levels
        index > 1 && BundleManager::Has(fmt::format("Prefab/GameTeaching/Game{}/{}", gameId, later)))
        name = later;
    // The running game from which it was opened has held the pictures, and goes.
    teachingSprites =
        BundleManager::GetSpriteBundle("DefaultLoad", fmt::format("Game/SingleGame/SingleGame{}", gameId));
    const Ref<Object> made = BundleManager::GetSceneObject(name, fmt::format("GameTeaching/Game{}", gameId));
    if (made)
        made->SetParent(gamePnl);
    else
        WriteLog(LogKind::Error, fmt::format("找不到目标ID的教学关卡预制体: {}", gameId));
    return made;
}

// ---- Time ----

bool SingleGameRootNode::IsMenuOpen()
{
    HOTFIX_STATIC();
    const Ref<Node> menu = NodeManager::GetNode("GameMenuNode");
    return menu && menu->object->IsShown();
}

bool SingleGameRootNode::IsCovered()
{
    HOTFIX_STATIC();
    const Ref<TipItem> tip = TipManager::Instance()->GetCurrentShowTip();
    return IsMenuOpen() || (tip && tip->tipType != TipType::SimpleTip);
}

bool SingleGameRootNode::WasCovered() const
{
    HOTFIX();
    constexpr double looksAgain = 2; // What was about to happen can't be helped any more.
    return IsCovered() || Clock::now < coveredAt + looksAgain;
}

// The game's time goes on below the menu, but what the child has to watch waits there.
void SingleGameRootNode::Update()
{
    HOTFIX();
    if (!currentGame || !currentGame->gameModel)
        return;
    currentGame->PassTime(Clock::step);
    if (!InputUtils::AreAtRest())
        touchedAt = Clock::now;
    if (IsCovered())
        coveredAt = Clock::now;
    const bool isShowing = !currentGame->Interactable && !isLeaving;
    const bool isSkipped = curGameState == SingleGameStatu::GameOver; // It lies on below the next one.
    Scene::Hold(isSkipped || (isShowing && coveredAt == Clock::now) ? currentGame->object : nullptr);
    // While one round gives way to the next nothing can end the game.
    if (currentGame->IsTimeUp() && curGameState == SingleGameStatu::GamePlaying && !endByTime.IsRunning())
        endByTime = Start(EndByTime());
}

Routine SingleGameRootNode::EndByTime()
{
    HOTFIX_ROUTINE();
    // An answer that was given before counts, however long it shows.
    if (const float shown = Watched(); shown > 0) {
        WAIT(Seconds(shown));
        WAIT(NextFrame());
    }
    GameRoundOver(false, true);
}

// ---- Rounds ----

static void Tell(const char* step) { FrameworkNecessaryUtils::Log(std::string("游戏流程/状态变化：") + step); }

bool SingleGameRootNode::IsEnableFailure() const
{
    return currentGame && currentGame->gameModel->gameConfig.commonConfig.failSwitch;
}

void SingleGameRootNode::GameStart(int gameId, int level)
{
    HOTFIX(gameId, level);
    Stop(endByTime);
    gameCommonPnl->Init(gameId, SingleGameManager::Instance().gameMode, IsEnableFailure());
    if (!currentGame->hasOwnMusic)
        AudioManager::Instance()->SetMusicVolume(0.2f);
    GameRoundStart(false);
}

void SingleGameRootNode::GameRoundStart(bool isRoundSuccess)
{
    HOTFIX(isRoundSuccess);
    Tell("GameRoundStart");
    isBetweenRounds = isWon = false;
    try {
        currentGame->LoadRoundScene();
    } catch (const std::exception& error) {
        return BeginAnew(error.what());
    }
    currentGame->gameModel->curRoundRightCount = currentGame->gameModel->curRoundWrongCount = 0;
    gameCommonPnl->ShowRoundTip();
    const auto begin = [this] {
        gameCommonPnl->StartTimer();
        SetGameStatu(SingleGameStatu::GamePlaying);
        currentGame->Interactable = true;
        currentGame->RoundStart();
    };
    PlaySceneAnimation(true, isRoundSuccess, [this, begin] { currentGame->Start(currentGame->Begin(begin)); });
}

// What comes after the animation waits for this game, and for no other: the child may have left meanwhile.
void SingleGameRootNode::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    SetGameStatu(SingleGameStatu::GameAnimationPlaying);
    isLeaving = !isEnter;
    const auto play = [=, this, game = currentGame] {
        if (game && curGameState != SingleGameStatu::GameOver)
            game->PlaySceneAnimation(isEnter, isRoundSuccess, [=] {
                if (game)
                    callback();
            });
    };
    if (!isEnter && Watched() > 0)
        After(Watched(), play);
    else
        play();
}

void SingleGameRootNode::LetFinish(float seconds)
{
    HOTFIX(seconds);
    watchedUntil = std::max(watchedUntil, Clock::now + double(seconds));
}

void SingleGameRootNode::RightAction(int resultCount, int targetItemId)
{
    HOTFIX(resultCount, targetItemId);
    if (!currentGame->hearsSentenceOut) // The child knows.
        currentGame->Hush();
    if (curGameState != SingleGameStatu::GamePlaying)
        return;
    currentGame->gameModel->ChangeScore(currentGame->GetCurrentScoreDiffByRight(resultCount, targetItemId));
    gameCommonPnl->RefreshTopData();
    EndRoundIfOver(true);
}

void SingleGameRootNode::WrongAction(int resultCount, int targetItemId)
{
    HOTFIX(resultCount, targetItemId);
    currentGame->Hush();
    if (curGameState != SingleGameStatu::GamePlaying)
        return;
    currentGame->gameModel->ChangeScore(-currentGame->GetCurrentScoreDiffByWrong(resultCount, targetItemId));
    gameCommonPnl->RefreshTopData();
    EndRoundIfOver(false);
}

void SingleGameRootNode::EndRoundIfOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    if (curGameState == SingleGameStatu::GamePlaying && currentGame->IsRoundOver(isRightAction))
        GameRoundOver(isRightAction, false);
}

void SingleGameRootNode::MissAction(int resultCount, int targetItemId) { HOTFIX(resultCount, targetItemId); }

void SingleGameRootNode::SetGameStatu(SingleGameStatu statu)
{
    HOTFIX(statu);
    curGameState = statu;
}

void SingleGameRootNode::GameRoundOver(bool isRoundSuccess, bool timeEnd)
{
    HOTFIX(isRoundSuccess, timeEnd);
    if (curGameState != SingleGameStatu::GamePlaying)
        return;
    Tell("GameRoundOver");
    currentGame->Interactable = false;
    GameModelBase& model = *currentGame->gameModel;
    if (isRoundSuccess)
        ++model.rightRoundCount;
    const int allowed = model.gameConfig.commonConfig.maxWrongCount;
    const bool isLost = IsEnableFailure() && allowed >= 0 && model.allWrongCount > allowed;
    NextRoundOrSettle(isRoundSuccess && !timeEnd, timeEnd || currentGame->IsLastRound() || isLost);
}

void SingleGameRootNode::NextRoundOrSettle(bool isRoundSuccess, bool isGameOver)
{
    HOTFIX(isRoundSuccess, isGameOver);
    Tell("NextRoundOrSettle");
    if (isGameOver) {
        if (IsSuccess())
            KeepWin();
        CaculateGameFinalScore();
        currentGame->PauseTimer();
        // The last second after its last tap belongs to the child: it sees what it has done. Then the board leaves.
        constexpr double lastSecond = 1;
        LetFinish(float((InputUtils::AreAtRest() ? touchedAt : Clock::now) + lastSecond - Clock::now));
        LetFinish(float(currentGame->answersUntil - Clock::now));
        PlaySceneAnimation(false, isRoundSuccess, [this] {
            SetGameStatu(SingleGameStatu::GameRoundOver);
            currentGame->RoundOver();
            currentGame->StopSound();
            OpenSettle();
        });
        return;
    }
    GameRoundConfig* next = currentGame->gameModel->GetNextRoundConfig();
    isBetweenRounds = true;
    PlaySceneAnimation(false, isRoundSuccess, [this, next, isRoundSuccess] {
        SetGameStatu(SingleGameStatu::GameRoundOver);
        currentGame->RoundOver();
        if (next)
            currentGame->gameModel->RefreshRoundData(next);
        GameRoundStart(isRoundSuccess);
        gameCommonPnl->RefreshTopData();
    });
}

// ---- The end ----

void SingleGameRootNode::KeepWin()
{
    HOTFIX();
    isWon = true;
    SingleGameManager::Instance().CancelStart();
}

void SingleGameRootNode::CaculateGameFinalScore()
{
    HOTFIX();
    GameModelBase& model = *currentGame->gameModel;
    if (!IsEnableFailure() || !IsSuccess())
        return;
    model.currentScore += float(model.GetSurplusTimeScore() + model.GetSurplusErrorScore());
    gameCommonPnl->RefreshTopData();
}

bool SingleGameRootNode::IsSuccess() const
{
    HOTFIX();
    const GameModelBase& model = *currentGame->gameModel;
    return IsEnableFailure() ? model.currentScore >= float(model.gameConfig.commonConfig.targetScore)
                             : model.curRoundRightCount >= model.gameConfig.roundConfig->curRoundTargetCount;
}

void SingleGameRootNode::OpenSettle()
{
    HOTFIX();
    const GameModelBase& model = *currentGame->gameModel;
    SingleGameManager& manager = SingleGameManager::Instance();
    if (manager.IsStarting()) // No result flashes by under the next page, which may fail to come.
        return void(After(0.1f, [this] { OpenSettle(); }));
    manager.settleData = {
        .gameId = currentGame->gameId,
        .playTime = int64_t(currentGame->TimeSpent()),
        .gameLv = currentGame->gameLevel,
        .starNum = currentGame->GetStarCount(IsEnableFailure() ? currentGame->TimeLeft() : currentGame->TimeSpent(),
            model.allRightCount, model.allWrongCount),
        .isRight = IsSuccess(),
        .depVulue = currentGame->GetDepValue(),
        .gameMode = manager.gameMode,
    };
    OfflineManager::Instance()->RefreshOffline(); // No alert covers the stars; a task's result has its own.
    NodeManager::OpenNode("GameSettleNode");
}

// ---- The sentence, the scenery and the effects ----

void SingleGameRootNode::ShowBriefTeach(bool isShow, Ref<Object> parent)
{
    HOTFIX(isShow, parent);
    if (!parent) {
        WriteLog(LogKind::Error, "一句话教学的挂点为空");
        return;
    }
    if (briefTeach && briefTeach->object->Parent() != parent) // that of the game before
        briefTeach->object->Destroy();
    if (!briefTeach) {
        const bool isInBubble =
            currentGame->briefTeachPosEnum == BriefTeachPosEnum::Bubble && parent != briefTeachParent;
        const std::string own = fmt::format("Game/SingleGame/SingleGame{}/Prefab/BriefTeach/BriefTeach_{}",
            SingleGameManager::Instance().gameId, currentGame->GetThemeIndex());
        Ref<Object> made;
        try {
            made = BundleManager::Has(own)
                ? BundleManager::GetSceneObjectByUI(own)
                : BundleManager::GetSceneObject(isInBubble ? "BriefTeachBubble" : "BriefTeach", "OtherSundry");
        } catch (const std::exception& error) {
            WriteLog(LogKind::Error, fmt::format("一句话教学预制体加载失败 ，日志：{}", error.what()));
            return;
        }
        if (!made) {
            WriteLog(LogKind::Error, "一句话教学加载失败，没有预设 路径：" + own);
            return;
        }
        briefTeach = made->Find<BriefTeach>();
        FrameworkNecessaryUtils::AttachAndReset(made, parent);
    }
    briefTeach->audioSource = currentGame->speech->voice;
    briefTeach->Init();
    briefTeach->Show(isShow);
}

void SingleGameRootNode::ClearMotif()
{
    HOTFIX();
    motifs.clear();
    UIUtils::DestroyChildren(motifParent);
}

void SingleGameRootNode::ChangeMotif(bool isShow, bool isRandom, int motifMax, int index)
{
    HOTFIX(isShow, isRandom, motifMax, index);
    if (!isShow)
        return;
    if (motifMax < 1 || (!isRandom && index < 0)) {
        WriteLog(LogKind::Error, motifMax < 1 ? "the game has no motifs" : "非法主题索引");
        return;
    }
    if (curMotif)
        curMotif->SetActive(false);
    const int gameId = SingleGameManager::Instance().gameId;
    const std::string key = fmt::format("{}_{}", gameId, isRandom ? Random::Between(0, motifMax) : index);
    Ref<Object>& motif = motifs[key];
    if (!motif) {
        motif = BundleManager::GetSceneObjectByUI(
            fmt::format("Game/SingleGame/SingleGame{}/Prefab/Motif/Motif_{}", gameId, key));
        if (!motif)
            return;
        FrameworkNecessaryUtils::AttachAndReset(motif, motifParent);
    }
    motif->SetActive(true);
    curMotif = motif;
}

void SingleGameRootNode::PlayRightEffect(Ref<Object> at, std::function<void()> rightAction)
{
    HOTFIX(at, rightAction);
    ShowSign(Answer::Right, at, std::move(rightAction));
}

void SingleGameRootNode::PlayScreenInputEffect()
{
    HOTFIX();
    for (const Input::Held& finger : Input::Fingers()) {
        if (!finger.isNew)
            continue;
        // The first that is at rest, or one more
        auto ripple =
            std::ranges::find_if(screenInputEffects, [](const auto& r) { return r && !r->object->IsActive(); });
        if (ripple == screenInputEffects.end()) {
            const Ref<Object> made = BundleManager::GetSceneObject("ScreenInputEffect", "OtherSundry");
            if (!made)
                return;
            made->SetActive(false);
            made->SetParent(gameCommonPnl->object);
            ripple = screenInputEffects.insert(ripple, made->Find<CommonAnimationNew>());
        }
        (*ripple)->object->SetWorldAt({ finger.at.x, finger.at.y, 0 });
        (*ripple)->object->SetActive(true);
    }
}
