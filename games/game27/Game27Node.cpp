/*
 * Connects the board to the round: the board's events become praise, sounds and scores, and the
 * round's start, mistakes and end switch the belts on and off. InitGameDataAndPnl subscribes to
 * the events, LoadRoundScene fills the board, and RoundStart sets it moving.
 */
#include "games/game27/Game27Node.h"
#include "games/framework/SingleGameRootNode.h"
#include "stage/HotFix.h"
#include "widgets/Liangliang.h"
#include <algorithm>

COMPONENT(Game27Node, SingleGameBase)

void Game27Node::InitGameDataAndPnl()
{
    HOTFIX();
    map->onPart.Add<&Game27Node::OnPart>(this);
    map->onRobot.Add<&Game27Node::OnRobot>(this);
    map->onWrong.Add<&Game27Node::OnWrong>(this);
}

void Game27Node::LoadRoundScene()
{
    HOTFIX();
    map->Init(Round(), gameRoot->IsEnableFailure());
    if (Round().rowCount < 4)
        return;
    constexpr Vec2 corner { 180, -825 }; // Four belts leave little room below them.
    map->object->SetAt({ 0, 590 });
    liangliang->Say("");
    liangliang->object->SetAt(corner);
    liangliang->object->SetScale(0.78f);
}

void Game27Node::PlaySceneAnimation(bool isEnter, bool isRoundSuccess, std::function<void()> callback)
{
    HOTFIX(isEnter, isRoundSuccess, callback);
    if (isEnter)
        return callback();
    map->isMove = false;
    if (!gameRoot->IsEnableFailure())
        return callback(); // The last robot waves.
    map->PlayResultAnim(gameRoot->IsSuccess(), std::move(callback));
}

void Game27Node::RoundStart()
{
    HOTFIX();
    map->isMove = true;
}

Ref<Object> Game27Node::NextPiece()
{
    HOTFIX();
    return map->NextPart();
}

std::string Game27Node::GetDepValue()
{
    HOTFIX();
    const Game27Controller& rules = map->controller;
    // With progressIndex 2, three robots count, which makes 12 parts. After the last one the index
    // equals the size, and the limit keeps it from counting one too many.
    const int robots = std::min(rules.progressIndex + 1, int(rules.TargetRobots.size())); // also the one in work
    return PerSecond(float(Game27Controller::parts * robots));
}

void Game27Node::OnPart()
{
    HOTFIX();
    PlayBeside("GameRight"); // The last robot may still be praised.
    liangliang->Feel(Mood::Glad);
}

void Game27Node::OnRobot(Ref<Object> robot)
{
    HOTFIX(robot);
    constexpr float joy = 0.9f;
    // The event comes at the tap, so the praise waits 0.5 seconds for the last part to land. The
    // next robot follows 0.9 seconds later, 1.4 after the tap.
    After(Game27Board::jump, [this, robot] {
        ShowRight(robot);
        robot->Find<RobotItem>()->Wake();
        Praise();
    });
    After(Game27Board::jump + joy, [this] { map->ShowNext(); });
    LetFinish(Game27Board::jump + joy);
    RightAction(1, -1);
}

void Game27Node::OnWrong(Ref<Object> place)
{
    HOTFIX(place);
    if (!Interactable) // All robots are whole, and a hasty hand taps on.
        return;
    ShowWrong(place);
    PauseAnim();
}

void Game27Node::PauseAnim()
{
    HOTFIX();
    // Clearing isMove stops the belts and also makes OnPress ignore taps; both flags return
    // together after stunTime.
    map->isMove = Interactable = false;
    InRound(Round().stunTime, [this] { map->isMove = Interactable = true; });
    WrongAction(1, -1);
}
