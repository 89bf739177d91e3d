#include "games/game16/Game16Node.h"
#include "games/framework/Answer.h"
#include "games/framework/GameMap.h"
#include "games/framework/SingleGameRootNode.h"
#include "widgets/Liangliang.h"

COMPONENT(Game16Node, SingleGameBase)

static void CheckRound(const Game16Round& round, const TableCheck& check)
{
    const GameMapModel size = GameMap::SizeIn(check, round.mapConfigId);
    const int cells = size.mapRow * size.mapColumn;
    WantBetween("ejectionTimes", round.ejectionTimes, 0, cells);
    Want(round.targetNumber == 1, "targetNumber is 1: a garden has but one ball");
    WantBetween("showEjcTIme", round.showEjcTIme, 0, 30);
}
static const Table rounds { "Game16_*PassConfig", ColumnsOf<Game16Round>(), CheckEach<Game16Round, CheckRound> };

void Game16Node::InitGameDataAndPnl()
{
    HOTFIX();
    gamePass->onSelectTarget.Add<&Game16Node::OnSelectTarget>(this);
}

// ---- A garden comes and goes ----

void Game16Node::LoadRoundScene()
{
    HOTFIX();
    misses = 0;
    gamePass->speed = 1 + 0.5f * float(std::min(rightInRow / 2, 1)); // Who knows the game need not wait for the ball.
    NewGarden();
}

void Game16Node::NewGarden()
{
    gamePass->GameLoadRound(Round().mapConfigId, Round().ejectionTimes, Round().jammingEjection);
    liangliang->Say(GetLanguage("30021016060"));
}

void Game16Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    Stop(playing);
    if (!isEnter && isRoundSuccess && IsLastRound())
        return callback(); // The garden stays awake.
    playing = Start(isEnter ? Enter(std::move(callback)) : Leave(std::move(callback)));
}

Routine Game16Node::Enter(std::function<void()> callback)
{
    WAIT(gamePass->PlayEnter());
    callback();
}

Routine Game16Node::Leave(std::function<void()> callback)
{
    WAIT(gamePass->PlayExit());
    callback();
}

// ---- A round ----

void Game16Node::RoundStart()
{
    HOTFIX();
    TotalEjectionCount += Round().ejectionTimes;
    playing = Start(ShowEjection());
}

constexpr float comes = 0.8f; // a bar

// The bars come, and hide, if they do. Then the flowers wake; after two misses there are but a few.
Routine Game16Node::ShowEjection()
{
    HOTFIX_ROUTINE();
    constexpr float goes = 0.3f;
    constexpr int patience = 2, easy = 3; // From the third miss on the bars stay, too.
    const bool isShow = Round().isShow || misses > patience;
    Interactable = false;
    if (!isShow) // What stays may come under the banner.
        WAIT(WaitWhileRoundTipsExisting());
    WAIT(WaitForSentence());
    gamePass->ShowEjection(true);
    if (Round().isStartShown)
        gamePass->ShowStart();
    WAIT(Seconds(isShow ? comes / 2 : comes));
    if (!isShow) {
        WAIT(Seconds(Round().showEjcTIme));
        gamePass->ShowEjection(false);
        if (Round().jammingEjection > 0)
            Explain("Game16False", "30021016050");
        else
            Explain("Game16Hide", "30021016040");
        WAIT(Seconds(goes));
    }
    gamePass->OnShowEjectionEnd(gamePass->Garden().Awake(misses < patience ? Round().exits : easy));
    Interactable = true;
    if (isShow) // Otherwise it was told that they hide.
        Explain("Game16Wake", "30021016060");
}

void Game16Node::OnSelectTarget(int flower)
{
    HOTFIX(flower);
    if (!Interactable || !std::ranges::count(gamePass->Garden().Targets(Game16Garden::none), flower))
        return;
    Interactable = false; // The garden has but one ball.
    playing = Start(Shoot(flower));
}

Routine Game16Node::Shoot(int flower)
{
    constexpr float untilItIsSeen = 0.5f, seen = 1.5f;
    const int exit = gamePass->Garden().TargetGrid;
    if (flower == exit)
        KeepWin();
    liangliang->PointAt(gamePass->Buttle, 10);
    WAIT(gamePass->Shoot(flower));
    gamePass->ShowEjection(true);
    const auto object = [this](int cell) { return gamePass->Controls[cell]->object; };
    if (flower == exit) {
        ++rightInRow;
        ShowRight(object(flower));
        Praise();
        gamePass->Celebrate(flower);
        LetFinish(1);
        RightAction(1, -1);
        co_return;
    }
    gamePass->Controls[flower]->TargetSelecteNormal();
    gamePass->Controls[exit]->TargetSelected();
    ShowWrong(object(flower));
    if (!Round().isRefreshOnWrong) {
        WrongAction(1, -1);
        if (gameRoot->IsEnableFailure()) // That was the end.
            co_return;
    }
    rightInRow = 0;
    ++misses;
    WAIT(Seconds(untilItIsSeen));
    ShowMissed(object(exit));
    WAIT(Looking(seen));
    WAIT(RefreshOnWrong());
}

// Another garden takes the place of this one.
Routine Game16Node::RefreshOnWrong()
{
    WAIT(gamePass->PlayExit());
    NewGarden();
    WAIT(gamePass->PlayEnter());
    WAIT(ShowEjection());
}

void Game16Node::HelpResponse()
{
    HOTFIX();
    gamePass->ShowEjection(true);
    if (!Round().isShow)
        InRound(comes + Round().showEjcTIme, [this] { gamePass->ShowEjection(false); });
}

std::string Game16Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(TotalEjectionCount));
}

// ---- The end ----

bool Game16Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    return SingleGameBase::IsRoundOver(true) || (!isRightAction && gameRoot->IsEnableFailure()); // Its ball is gone.
}
