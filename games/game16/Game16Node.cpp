#include "games/game16/Game16Node.h"
#include "games/framework/SingleGameRootNode.h"
#include "widgets/Liangliang.h"

COMPONENT(Game16Node, SingleGameBase)

static const Table rounds { "Game16_*PassConfig", ColumnsOf<Game16Round>() };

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
    NewGarden();
}

void Game16Node::NewGarden()
{
    gamePass->GameLoadRound(Round().mapConfigId, Round().ejectionTimes, Round().jammingEjection);
    liangliang->Say("花儿要醒啦！");
}

void Game16Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    Stop(playing);
    playing = Start(isEnter ? Enter(std::move(callback)) : Leave(isRoundSuccess, std::move(callback)));
}

Routine Game16Node::Enter(std::function<void()> callback)
{
    WAIT(gamePass->PlayEnter());
    callback();
}

Routine Game16Node::Leave(bool isSuccess, std::function<void()> callback)
{
    if (isSuccess)
        WAIT(gamePass->VictoryDisplay(SelectTarget));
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

// The bars come, and hide, if they do. Then the flowers wake; after two misses there are but a few.
Routine Game16Node::ShowEjection()
{
    constexpr float comes = 0.8f, goes = 0.3f;
    constexpr int patience = 2, easy = 3;
    Interactable = false;
    WAIT(WaitWhileRoundTipsExisting());
    WAIT(WaitForSentence());
    gamePass->ShowEjection(true);
    if (Round().isStartShown)
        gamePass->ShowStart();
    WAIT(Seconds(comes));
    if (!Round().isShow) {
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
}

void Game16Node::OnSelectTarget(int flower)
{
    HOTFIX(flower);
    if (!Interactable)
        return;
    Interactable = false; // The garden has but one ball.
    SelectTarget = flower;
    playing = Start(Shoot(flower));
}

Routine Game16Node::Shoot(int flower)
{
    constexpr float untilItIsSeen = 0.5f, seen = 1.5f;
    liangliang->PointAt(gamePass->Buttle, 10);
    WAIT(gamePass->Shoot(flower));
    gamePass->ShowEjection(true);
    const auto object = [this](int cell) { return gamePass->Controls[cell]->object; };
    const int exit = gamePass->Garden().TargetGrid;
    if (flower == exit) {
        ShowRight(object(flower));
        Praise();
        RightAction(1, -1);
        co_return;
    }
    gamePass->Controls[flower]->TargetSelecteNormal();
    gamePass->Controls[exit]->TargetSelected();
    ShowWrong(object(flower));
    if (!Round().isRefreshOnWrong && gameRoot->IsEnableFailure()) {
        WrongAction(1, -1);
        co_return;
    }
    ++misses;
    WAIT(Seconds(untilItIsSeen));
    ShowMissed(object(exit));
    WAIT(Seconds(seen));
    WAIT(gamePass->PlayExit());
    NewGarden();
    WAIT(gamePass->PlayEnter());
    WAIT(ShowEjection());
}

// ---- The end ----

bool Game16Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    return isRightAction ? SingleGameBase::IsRoundOver(true) : gameRoot->IsEnableFailure(); // Its ball is gone.
}
