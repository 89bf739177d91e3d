#include "games/game4/Game4Node.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"

COMPONENT(Game4Node, SingleGameBase)

static void CheckRound(const Game4Round& round, const TableCheck&)
{
    Want(round.normalFishCount == round.Target(), "there are pellets for 1 to 8 hungry fish");
    WantBetween("interferentialFishCount", round.interferentialFishCount, 0, 12);
    WantBetween("moveSpeed", round.moveSpeed, 0, 1000);
    WantBetween("fishScale", round.fishScale, 0.3, 2);
    WantBetween("feedCoolDown", round.feedCoolDown, 0, 60);
}
static const Table rounds { "Game4_*PassConfig", ColumnsOf<Game4Round>(), CheckEach<Game4Round, CheckRound> };

void Game4Node::InitGameDataAndPnl()
{
    HOTFIX();
    sea->onShot.Add(this, [this](float seconds) { LetFinish(seconds + 0.1f); }); // It was shot in time.
    sea->onFed.Add<&Game4Node::OnFed>(this);
}

void Game4Node::LoadRoundScene()
{
    HOTFIX();
    sea->Fill(Round());
}

void Game4Node::RoundStart()
{
    HOTFIX();
    TotalFishCount += Round().Target();
    sea->Open();
}

void Game4Node::RoundOver()
{
    HOTFIX();
    sea->Close();
}

void Game4Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter)
        return callback();
    if (IsLastRound() || IsTimeUp())
        return callback();
    sea->Fall(std::move(callback));
}

Ref<Object> Game4Node::NextPiece()
{
    HOTFIX();
    const Ref<Game4Fish> hungry = sea->AnyHungry();
    return hungry ? hungry->object : nullptr;
}

std::string Game4Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(TotalFishCount));
}

bool Game4Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    return sea->Rules().IsOver() || (!isRightAction && SingleGameBase::IsRoundOver(false));
}

void Game4Node::OnFed(Ref<Game4Fish> fish, Game4Appetite was)
{
    HOTFIX(fish, was);
    if (was == Game4Appetite::Hungry) {
        ShowRight(fish->object);
        Praise();
        RightAction(1, -1);
        if (gameRoot->curGameState != SingleGameStatu::GamePlaying && IsLastRound()) // The child sees whom it has fed.
            sea->Thank();
    } else {
        ShowWrong(fish->object);
        PlayTempSound(was == Game4Appetite::Full ? "GameVoice_10" : "GameVoice_11");
        WrongAction(1, -1);
    }
}
