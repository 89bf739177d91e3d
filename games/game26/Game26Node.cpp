#include "games/game26/Game26Node.h"
#include "games/framework/Answer.h"
#include "stage/HotFix.h"
#include "widgets/Liangliang.h"
#include <fmt/format.h>

COMPONENT(Game26Node, SingleGameBase)

static void CheckRound(const Game26Round& round, const TableCheck& check)
{
    check.Row("Game26DataConfig", round.roundId);
}
static const Table rounds { "Game26_*PassConfig", ColumnsOf<Game26Round>(), CheckEach<Game26Round, CheckRound> };

void Game26Node::InitGameDataAndPnl()
{
    HOTFIX();
    board->onMoved.Add<&Game26Node::OnMoved>(this);
    board->onFinish.Add<&Game26Node::OnFinish>(this);
}

void Game26Node::LoadRoundScene()
{
    HOTFIX();
    const std::optional<Json> puzzles = GetJsonData("Game26DataConfig");
    const Json* puzzle = puzzles ? MiscUtils::MathJsonByIndex(*puzzles, std::to_string(Round().roundId), 0) : nullptr;
    if (!puzzle)
        throw std::runtime_error(fmt::format("Game26DataConfig has no board for round {}", Round().roundId));
    board->Load(*puzzle);
    ChessTotalCount += int(board->Chesses.size());
}

void Game26Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter)
        board->Show();
    callback();
}

void Game26Node::RoundStart()
{
    HOTFIX();
    board->Interactable = true;
    moves = -1;
    constexpr int free = 4; // Small children try out how the blocks move.
    enough = std::max(2 * board->StepsLeft() + 1, free);
    OnMoved();
}

void Game26Node::OnMoved()
{
    HOTFIX();
    const bool canLeave = board->Rules().CanLeave();
    liangliang->Say(canLeave ? "路通啦，出门吧！" : "先把路让开吧！");
    if (canLeave)
        board->LookOut();
    isHelped = ++moves > enough;
    if (!isHelped)
        return;
    wasHelped = true;
    ShowNext();
    Start(LookThere());
}

// Where 亮亮 points. Who only pushes blocks about has to wait, too.
Routine Game26Node::LookThere()
{
    constexpr float looking = 1.5f;
    board->Interactable = false;
    WAIT(Looking(looking));
    board->Interactable = Interactable;
}

Ref<Object> Game26Node::NextPiece()
{
    HOTFIX();
    const auto next = board->Next();
    if (!next)
        return nullptr;
    if (!board->Rules().CanLeave())
        Explain("Game26Way", "30021026040");
    return next->chess;
}

void Game26Node::RoundOver()
{
    HOTFIX();
    board->Interactable = false;
}

std::string Game26Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(ChessTotalCount));
}

// 亮亮 leads everybody to the gate in the end; three stars are for who finds the way alone.
int Game26Node::GetStarCount(float time, int rightCount, int wrongCount)
{
    HOTFIX(time, rightCount, wrongCount);
    const int stars = SingleGameBase::GetStarCount(time, rightCount, wrongCount);
    return wasHelped ? std::min(stars, 2) : stars;
}

void Game26Node::OnFinish()
{
    HOTFIX();
    ShowRight(board->gate);
    PlayTempSound("GameVoice_09"); // It begins with the chime.
    LetFinish(1);
    RightAction(1, -1);
}
