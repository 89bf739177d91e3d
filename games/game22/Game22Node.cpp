/*
 * Leads a round from the board's entry to its verdict. Observe shows the bombs, hides them, turns
 * the board and lets the child draw only at its end; onComplete of the map then leads to
 * CheckGameResult. A right way ends the round, a wrong one brings another board through Refresh
 * and so a new Observe. The routine is kept in observing so that a change of scene can stop it,
 * and awoken outlives the boards.
 */
#include "games/game22/Game22Node.h"
#include "framework/MultilingualManager.h"
#include "games/framework/GameMap.h"
#include "games/framework/MapFlip.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"

COMPONENT(Game22Node, SingleGameBase)

static void CheckRound(const Game22Round& round, const TableCheck& check)
{
    GameMap::SizeIn(check, round.mapConfigId);
    Want(!Game22MapManager::Boards(check.Beside("Game22MapDataConfig"), round.mapConfigId, round.bombNum).empty(),
        "Game22MapDataConfig has no such board");
    WantBetween("observeTime", round.observeTime, 0.3, 30);
    Want(round.flipCount <= 10, "there are no more than 10 turns");
    // A negative flipCount stands for no turns. Otherwise the list must be just as long as asked,
    // since Observe plays whatever it holds.
    Want(std::ssize(MapFlips(round.flipMode, round.flipCount, round.isRandom)) == std::max(round.flipCount, 0),
        "FlipMode lists the turns 1 to 4");
}
static const Table rounds { "Game22_*PassConfig", ColumnsOf<Game22Round>(), CheckEach<Game22Round, CheckRound> };

void Game22Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onComplete.Add<&Game22Node::CheckGameResult>(this);
}

void Game22Node::LoadRoundScene()
{
    HOTFIX();
    map->RefreshMapData(Round().mapConfigId, Round().bombNum);
}

void Game22Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    constexpr float far = 1800, seconds = 0.5f;
    // Left running, Observe would in the end call SetIsPlaying(true) for a board that is on its
    // way out.
    Stop(observing); // The time may end at any moment.
    if (!isEnter && isRoundSuccess && IsLastRound())
        return callback(); // The flower stays open.
    map->SetIsPlaying(false);
    PlayBeside("GameEnterOrExit");
    // Boards pass from right to left: one enters from x = 1800 to 0, and leaves from there to
    // -1800.
    if (isEnter)
        map->object->SetAt({ far, 0 });
    MoveTo(map, { isEnter ? 0 : -far, 0 }, seconds)
        .With(isEnter ? Ease::Out : Ease::In)
        .Then(this, std::move(callback));
}

void Game22Node::RoundStart()
{
    HOTFIX();
    observing = Start(Observe());
}

Ref<Object> Game22Node::NextPiece()
{
    HOTFIX();
    return map->StartItem();
}

std::string Game22Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(gameModel->currentRoundIndex + 1));
}

// The bombs are seen, hide, and the board turns. Then the child may draw.
Routine Game22Node::Observe()
{
    HOTFIX_ROUTINE();
    constexpr float pause = 0.3f, untilItTurns = 1;
    constexpr int tries = 3;
    Interactable = false;
    liangliang->Say(MultilingualManager::GetTextDescribeFromId("30021022040"));
    WAIT(WaitWhileRoundTipsExisting());
    WAIT(WaitForSentence());
    WAIT(Seconds(pause));
    map->ShowBombs();
    WAIT(Seconds(Round().observeTime));
    map->HideBombs();
    for (const MapFlipType flip : MapFlips(Round().flipMode, Round().flipCount, Round().isRandom)) {
        // The wait stands before each turn, the first one too, so the board rests for a second
        // with its bombs hidden.
        WAIT(Seconds(untilItTurns));
        const bool isOver = flip == MapFlipType::HorizontalFlip || flip == MapFlipType::VerticalFlip;
        const char* const told = isOver ? "30021022060" : "30021022050";
        Explain(isOver ? "Game22Flip" : "Game22Turn", told);
        liangliang->Say(GetLanguage(told)); // also while the last sentence is still spoken
        WAIT(FlipMap(map->object, flip));
    }
    WAIT(Seconds(pause));
    // The third wrong way in a row brings help on the next board, after its turns and before the
    // child may draw.
    if (awoken >= tries)
        WAIT(ShowWay());
    Explain("Game22Draw", "30021022070");
    liangliang->OpenBubble(560);
    sleeper->SetActive(true);
    map->SetIsPlaying(true);
    Interactable = true;
}

// Who wakes them again and again sees a way past them, and draws it.
Routine Game22Node::ShowWay()
{
    HOTFIX_ROUTINE();
    constexpr float step = 0.45f, rest = 1;
    // Counted from 0 again, so the next help takes three more wrong ways.
    awoken = 0;
    Forget("Game22Way");
    Explain("Game22Way", "30021022080");
    const std::vector<int> way = map->Controller.SafeWay();
    // Draw takes a whole path, so each pass hands over one cell more: for a way 0, 1, 4 these are
    // {0}, {0, 1} and {0, 1, 4}.
    for (auto end = way.begin(); end != way.end();) {
        map->Draw({ way.begin(), ++end });
        WAIT(Seconds(step));
    }
    WAIT(Seconds(rest));
    map->Draw({});
    WAIT(WaitForSentence());
}

void Game22Node::CheckGameResult()
{
    HOTFIX();
    Interactable = false;
    const int wrong = map->Controller.BombsOnPath();
    awoken = wrong == 0 ? 0 : awoken + 1;
    if (wrong == 0) {
        LetFinish(map->ShowRight());
        Praise();
        liangliang->Feel(Mood::Glad);
        return RightAction(1, -1);
    }
    const float seconds = map->ShowWrong();
    LetFinish(seconds);
    Comfort();
    liangliang->Feel(Mood::Sorry);
    // A path over 3 bombs counts as 3 with failSwitch and as 1 without it; if the round has
    // isRefresh as well, it is not counted at all. Another board comes in each case.
    if (gameModel->gameConfig.commonConfig.failSwitch)
        WrongAction(wrong, -1);
    else if (!Round().isRefresh)
        WrongAction(1, -1);
    InRound(seconds, [this] { Refresh(); });
}

// Another board for the same round
void Game22Node::Refresh()
{
    HOTFIX();
    // The new board is loaded between the two movements, while the old one is away. Success is
    // given as false, so that the board leaves even in the last round. The game may have left
    // GamePlaying meanwhile, and then no new Observe begins.
    PlaySceneAnimation(false, false, [this] {
        LoadRoundScene();
        PlaySceneAnimation(true, false, [this] {
            if (gameRoot->curGameState == SingleGameStatu::GamePlaying)
                RoundStart();
        });
    });
}
