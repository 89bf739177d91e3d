/*
 * Runs a memory game: the child sees a full board above, the stage turns, some pictures stay away,
 * and the child taps the cells where they belong. LoadRoundScene deals one grid to both boards,
 * and RoundStart begins the routine that unrolls the map, turns the stage and reveals what is not
 * lost. Interactable stays false until that is over, and again for a while after a wrong tap. The
 * controller decides what a tap means; the boards only show it.
 */
#include "games/game24/Game24Node.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"
#include <algorithm>
#include <fmt/format.h>

COMPONENT(Game24Node, SingleGameBase)

static void CheckRound(const Game24Round& round, const TableCheck& check)
{
    // A round passes only if Possible leaves it unchanged, that is, if its counts fit both the
    // board and a set.
    const GameMapModel size = GameMap::SizeIn(check, round.MapConfigId);
    Want(round == round.Possible(size.mapRow * size.mapColumn), "there are not as many pictures");
    Want(!round.RotationList.empty(), "RotationList is empty");
}
static const Table rounds { "Game24_*PassConfig", ColumnsOf<Game24Round>(), CheckEach<Game24Round, CheckRound> };
static const Table sizes { "Game24MapSizeConfig", GameMap::Columns(), GameMap::Check };

void Game24Node::InitGameDataAndPnl()
{
    HOTFIX();
    // One whole set is chosen: of 27 pictures, set 1 takes those from 9 to 17.
    const int set = Random::Below(int(definedItemTextures.size()) / Game24Round::pictures);
    const auto first = definedItemTextures.begin() + set * Game24Round::pictures;
    pictures.assign(first, first + Game24Round::pictures);
    std::ranges::shuffle(pictures, Random());
    const int scene = Random::Below(int(Bgs.size()));
    for (int i = 0; i < std::ssize(Bgs); ++i)
        Bgs[i]->SetActive(i == scene);
    stage->onClick.Add<&Game24Node::OnClick>(this);
    hint->onClick.Add(this, [this](int) {
        if (Interactable)
            PlayBeside("GameClick");
    });
}

// ---- A round ----

void Game24Node::LoadRoundScene()
{
    HOTFIX();
    const GameMapModel size = GameMap(gameId).GetTargetMapData(Round().MapConfigId);
    const int cells = size.mapRow * size.mapColumn;
    // Play goes on with reduced counts if the table asks for too much; the log tells of it.
    const Game24Round round = Round().Possible(cells);
    if (round != Round())
        WriteLog(LogKind::Error, fmt::format("round {} of game 24 asks for more than there is", round.RoundId));
    Controller.RandomValues(round, cells);
    hint->Show(Controller.Grid, pictures, size);
    stage->Show(Controller.Grid, pictures, size);
    // Only the upper board opens all its pictures now; those of the stage stay hidden until it has
    // turned.
    for (int cell = 0; cell < cells; ++cell)
        hint->Reveal(cell);
}

Routine Game24Node::ShowRotationsEnumerator()
{
    HOTFIX_ROUTINE();
    constexpr float unrolling = 0.6f, looking = 1.4f;
    Interactable = false;
    PlayBeside("GameEnterOrExit");
    hint->Come();
    Unroll(true);
    WAIT(Seconds(unrolling));
    stage->Come();
    WAIT(WaitWhileRoundTipsExisting()); // Only what is to be kept in mind must lie open.
    WAIT(Seconds(looking));

    // Turn starts all turns at once and returns their whole time. Divided by their number it gives
    // the beat for the sounds, 0.7 s each; CheckRound wants a list that is not empty.
    const float turning = stage->Turn(Round().RotationList) / float(Round().RotationList.size());
    for (size_t i = 0; i < Round().RotationList.size(); ++i) {
        PlayBeside("GameEnterOrExit");
        WAIT(Seconds(turning));
    }
    for (int cell = 0; cell < std::ssize(Controller.Grid); ++cell)
        if (std::ranges::count(Controller.hidden, cell) == 0)
            stage->Reveal(cell);
    PlayBeside("GameClick");
    Interactable = true;
}

void Game24Node::Unroll(bool isOpen)
{
    HOTFIX(isOpen);
    // The two scrolls move by different kinds of animation, so each has its own direction to set
    // before both play.
    scrolls.at(0)->fillAmountAnimationList[0].foward = isOpen;
    scrolls.at(1)->pointAnimationList[0].foward = isOpen;
    for (const Ref<CommonAnimationNew>& scroll : scrolls)
        scroll->PlayAll();
}

void Game24Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    // Nothing to do on entering, since ShowRotationsEnumerator brings the boards in after
    // RoundStart.
    if (isEnter)
        return callback();
    // After the last round is won, the boards stay where they are.
    if (isRoundSuccess && IsLastRound())
        return callback();
    stage->Leave();
    hint->Leave();
    Unroll(false);
    After(0.5f, std::move(callback));
}

void Game24Node::RoundStart()
{
    HOTFIX();
    Start(ShowRotationsEnumerator());
}

// ---- The child ----

void Game24Node::OnClick(int cell)
{
    HOTFIX(cell);
    if (!Interactable)
        return;
    const Ref<Object> tapped = stage->cells.at(cell);
    // Asked before IsEmpty, because a lost picture still fills its cell in the grid.
    if (Controller.Find(cell)) {
        stage->Reveal(cell);
        // A found cell takes no more taps.
        UiEventListener::Get(tapped)->onClick.Clear();
        ShowRight(tapped);
        if (Controller.IsOver()) {                       // Turned back it looks like the one above: so it was right.
            constexpr float sign = 0.3f, looking = 0.9f; // and while it leaves
            After(sign, [this] { stage->TurnBack(); });
            PlayTempSound("GameVoice_09");
            LetFinish(looking);
        }
        return RightAction(1, -1);
    }
    // A picture that lies open, or was never lost, is no mistake: there is just a click.
    if (!Controller.IsEmpty(cell))
        return PlayBeside("GameClick");
    constexpr float marked = 1.5f; // Who taps all cells quickly is slower than who thinks.
    ShowWrong(tapped);
    Comfort();
    Interactable = false;
    // The stage takes no taps for 1.5 s after a mistake.
    InRound(marked, [this] { Interactable = true; });
    WrongAction(1, -1);
}

Ref<Object> Game24Node::NextPiece()
{
    HOTFIX();
    constexpr int single = 3; // levels in which a child of three has to find out what it is all about
    // Points to the first picture still lost, only up to level 3 and only while taps count.
    return Interactable && gameLevel <= single && !Controller.IsOver() ? stage->cells.at(Controller.hidden.front())
                                                                       : Ref<Object>();
}

std::string Game24Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(Round().ItemCount));
}

// ---- Its end ----

bool Game24Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    // A right tap ends the round only when nothing is lost any more; after a wrong one the base
    // class may end it too.
    return Controller.IsOver() || (!isRightAction && SingleGameBase::IsRoundOver(false));
}
