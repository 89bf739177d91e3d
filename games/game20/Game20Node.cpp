/*
 * Plays a round on the board: the rules scatter the rings, the board shows them, and each drop
 * comes back through OnDrop. There the rules accept or refuse the move and the board is arranged
 * to match. An accepted drop may finish the tower, which closes the board and counts as the right
 * action.
 */
#include "games/game20/Game20Node.h"
#include "widgets/Liangliang.h"
#include <algorithm>

COMPONENT(Game20Node, SingleGameBase)

static void CheckRound(const Game20Round& round, const TableCheck&)
{
    constexpr int colors = 8; // of rings
    WantBetween("ringCount", round.ringCount, 2, colors);
}
static const Table rounds { "Game20_*PassConfig", ColumnsOf<Game20Round>(), CheckEach<Game20Round, CheckRound> };

void Game20Node::InitGameDataAndPnl()
{
    HOTFIX();
    board->onDrop.Add<&Game20Node::OnDrop>(this);
}

void Game20Node::LoadRoundScene()
{
    HOTFIX();
    // Fewer than two rings would leave the rules' old stacks standing, and each ring needs a
    // colour of its own, so the count is kept between the two.
    board->rules.GenerateRings(std::clamp(Round().ringCount, 2, int(board->definedRingOuterColors.size())));
    board->GenerateRings();
}

void Game20Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    After(isEnter ? 0.5f : 0, std::move(callback)); // The crowned tower stays.
}

void Game20Node::RoundStart()
{
    HOTFIX();
    board->Interactable = true;
}

void Game20Node::RoundOver()
{
    HOTFIX();
    board->Interactable = false;
}

Ref<Object> Game20Node::NextPiece()
{
    HOTFIX();
    // There must be a move left: once all rings share a rod, Next names none.
    return board->Top(board->rules.Next().from)->body;
}

std::string Game20Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(Round().ringCount));
}

void Game20Node::OnDrop(int from, int to)
{
    HOTFIX(from, to);
    const Ref<Game20Ring> ring = board->Top(from);
    // A ring put back on its own rod is no mistake and doesn't ask the rules.
    const bool isPut = from == to || board->rules.MoveRing(from, to);
    // This serves a refused move too: the rules have not changed, so the ring slides back to where
    // it came from.
    board->Arrange();
    if (isPut) {
        PlayTempSound("GameAddGrid");
        CheckGameWin(to);
    } else {
        ShowWrong(ring->body);
        Explain("Game20Rule", "30021020040");
    }
}

void Game20Node::CheckGameWin(int rod)
{
    HOTFIX(rod);
    if (!board->rules.AllRingsOnOneRod())
        return;
    // Closed before the cheer, so that no ring can be taken off the finished tower.
    board->Interactable = false;
    LetFinish(board->Cheer(rod));
    liangliang->Feel(Mood::Glad, 1.2f);
    PlayTempSound("GameVoice_09"); // It begins with the chime.
    RightAction(1, -1);
}
