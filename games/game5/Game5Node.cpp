#include "games/game5/Game5Node.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"

COMPONENT(Game5Node, SingleGameBase)

static void CheckRound(const Game5Round& round, const TableCheck& check)
{
    check.Row("Game5MapDateConfig", round.mapID);
}
static const Table rounds { "Game5_*PassConfig", ColumnsOf<Game5Round>(), CheckEach<Game5Round, CheckRound> };

void Game5Node::InitGameDataAndPnl()
{
    HOTFIX();
    place = liangliang->object->At();
    top = liangliang->object->Corners()[1].y;
    board->onDrop.Add<&Game5Node::MakeRoom>(this);
    board->onDrop.Add<&Game5Node::ShowProgress>(this);
    board->onDone.Add(this, [this](float shown) {
        LetFinish(shown);
        RightAction(1, -1);
    });
}

// The one right answer is the whole figure, though the bar above the board counts its pieces.
bool Game5Node::IsRoundOver(bool isRightAction)
{
    HOTFIX(isRightAction);
    return isRightAction || SingleGameBase::IsRoundOver(false);
}

Ref<Object> Game5Node::NextPiece()
{
    HOTFIX();
    if (board->IsTargetShown()) // It hides the pieces.
        return board->btnTarget;
    const Ref<Game5Item> fits = board->Next(), next = fits ? fits : board->InWay();
    return next ? next->object : nullptr;
}

std::string Game5Node::GetDepValue()
{
    HOTFIX();
    return PerSecond(float(board->Rules().pieces.size()));
}

// The bar above the board counts the pieces that lie.
void Game5Node::ShowProgress()
{
    HOTFIX();
    gameModel->gameConfig.roundConfig->curRoundTargetCount = int(board->Rules().pieces.size());
    gameModel->curRoundRightCount = board->Rules().CountPlaced();
    gameRoot->gameCommonPnl->RefreshTopData();
}

void Game5Node::LoadRoundScene()
{
    HOTFIX();
    const std::optional<Json> figures = GetJsonData("Game5MapDateConfig");
    const Json* figure =
        figures ? MiscUtils::MathJsonByIndex(*figures, std::to_string(Round().mapID), "PassID") : nullptr;
    Want(figure, "there is no figure " + std::to_string(Round().mapID));
    board->LoadRound(*figure);
}

void Game5Node::RoundStart()
{
    HOTFIX();
    board->Show();
    MakeRoom();
}

// On many phones 亮亮 stands where the second row of the tray is, and comes when that is free.
void Game5Node::MakeRoom()
{
    HOTFIX();
    constexpr float below = 700;
    const bool hasRoom = board->IsSecondRowFree() || top <= board->LowerEdge();
    const Vec2 at = hasRoom ? place : place - Vec2 { 0, below };
    if (liangliang->object->At() != at)
        MoveTo(liangliang, at, 0.4f);
}
