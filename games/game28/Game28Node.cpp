#include "games/game28/Game28Node.h"
#include "framework/MultilingualManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "widgets/Liangliang.h"
#include <fmt/format.h>

COMPONENT(Game28Node, SingleGameBase)

static void CheckRound(const Game28Round& round, const TableCheck&)
{
    WantBetween("itemCount", round.itemCount, 1, 8);
    WantBetween("patternedItemCount", round.patternedItemCount, 1, round.itemCount);
    WantBetween("showTime", round.showTime, 0.2, 10);
}
static const Table rounds { "Game28_*PassConfig", ColumnsOf<Game28Round>(), CheckEach<Game28Round, CheckRound> };

void Game28Node::LoadRoundScene()
{
    HOTFIX();
    wheel->Controller.allowed =
        gameRoot->IsEnableFailure() ? gameModel->gameConfig.commonConfig.maxWrongCount : Game28Controller::none;
    wheel->Controller.Deal(Round(), int(wheel->definedItemTextures.size()));
    wheel->Load();
}

void Game28Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    Stop(round); // The time may end at any moment.
    if (!isEnter && isRoundSuccess && IsLastRound())
        return callback(); // All stay on board.
    Start(isEnter ? Enter(std::move(callback)) : Exit(std::move(callback)));
}

void Game28Node::RoundStart()
{
    HOTFIX();
    round = Start(Play());
}

Ref<Object> Game28Node::NextPiece()
{
    HOTFIX();
    return wheel->CenterItem->object;
}

Routine Game28Node::Enter(std::function<void()> callback)
{
    WAIT(wheel->PlayEnter()); // behind the banner: All cards are closed.
    WAIT(WaitWhileRoundTipsExisting());
    callback();
}

Routine Game28Node::Exit(std::function<void()> callback)
{
    WAIT(wheel->PlayExit());
    callback();
}

Routine Game28Node::Play()
{
    HOTFIX_ROUTINE();
    constexpr float pause = 1;
    for (;;) {
        Interactable = PostRoundOver = false;
        liangliang->Say(MultilingualManager::GetTextDescribeFromId("30021028040"));
        WAIT(WaitForSentence());
        WAIT(wheel->ShowOtherItems(Round().showTime));
        while (wheel->Controller.Current() != Game28Controller::none) {
            Ask();
            Interactable = true;
            WAIT(wheel->ShowCenterItem());
            Interactable = false;
        }
        if (!Round().isRefresh || wheel->Controller.WrongCount() == 0)
            KeepWin();
        liangliang->Say("");
        WAIT(wheel->Reveal());
        Report(wheel->Controller.RightCount(), wheel->Controller.WrongCount());
        if (gameRoot->curGameState != SingleGameStatu::GamePlaying)
            co_return;

        WAIT(Seconds(pause)); // All is dealt again for the same round.
        gameModel->curRoundRightCount = 0;
        WAIT(wheel->PlayExit());
        LoadRoundScene();
        WAIT(wheel->PlayEnter());
    }
}

// Small children hear its name, too.
void Game28Node::Ask()
{
    HOTFIX();
    constexpr int few = 3;
    const int who = wheel->Controller.Current() + 1;
    liangliang->Say(MultilingualManager::GetTextDescribeFromId(fmt::format("300210281{:02}", who)));
    if (Round().patternedItemCount <= few)
        liangliang->SpeakWith(PlayTempSound(fmt::format("Game28Seat{}", who)));
}

void Game28Node::Report(int right, int wrong)
{
    HOTFIX(right, wrong);
    if (right + wrong == 0)
        throw std::logic_error("既没有对的，也没有错的，请检查逻辑！");
    const float joy = wheel->Celebrate();
    if (wrong > 0)
        Comfort();
    else
        PlayTempSound("GameVoice_09"); // It begins with the chime.
    liangliang->Feel(wrong > 0 ? Mood::Sorry : Mood::Glad, joy);
    LetFinish(joy);
    if (!Round().isRefresh) // Played to its end, a level is won; its stars tell how well.
        gameModel->gameConfig.roundConfig->curRoundTargetCount = right;
    if (wrong > 0 && right > 0)
        WrongAction(wrong, -1);
    PostRoundOver = !Round().isRefresh;
    if (right > 0)
        RightAction(right, -1);
    else
        WrongAction(wrong, -1);
}

bool Game28Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    return SingleGameBase::IsRoundOver(isRightAction) || PostRoundOver;
}

std::string Game28Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(Round().itemCount));
}
