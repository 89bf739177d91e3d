#include "games/game5/Game5Node.h"
#include "framework/TipManager.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/Liangliang.h"

COMPONENT(Game5Node, SingleGameBase)

static const Table rounds { "Game5_*PassConfig", ColumnsOf<Game5Round>() };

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

Ref<Object> Game5Node::NextPiece()
{
    HOTFIX();
    if (board->IsTargetShown()) // It hides the pieces.
        return board->btnTarget;
    const Ref<Game5Item> next = board->Next();
    return next ? next->object : nullptr;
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
    if (!figure) {
        WriteLog(LogKind::Error, "no figure " + std::to_string(Round().mapID));
        TipManager::OpenTip(TipType::SimpleTip, "30012000520", 3);
        SingleGameManager::Instance().GameExit(true, false);
        return;
    }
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
