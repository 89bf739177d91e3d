/*
 * Shared tools of the tutorials: a delay that ends in a call, a wrapper that lets a function run a
 * single time, the placing of a pointing hand, and the two ways out, to the menu or the
 * settlement. Settle fills settleData in SingleGameManager before it opens the node.
 */
#include "games/teaching/Tutorial.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "games/framework/GameMenuNode.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "utils/WaitForUtils.h"

COMPONENT(Tutorial, Component)

Routine Tutorial::ExecuteEnumerator(float delayTime, std::function<void()> onDelayEnd, bool realtime)
{
    HOTFIX_ROUTINE(delayTime, onDelayEnd, realtime);
    if (delayTime <= 0)
        WAIT(WaitForUtils::WaitFrame);
    else if (realtime)
        WAIT(WaitForUtils::WaitForSecondsRealtime(delayTime));
    else
        WAIT(WaitForUtils::WaitForSecond(delayTime));
    if (onDelayEnd)
        onDelayEnd();
}

std::function<void()> Tutorial::Once(std::function<void()> deed)
{
    return [deed = std::move(deed), isDone = std::make_shared<bool>(false)] { // shared: by the copies of this
        // The flag is set before deed runs, so a deed that calls the wrapper again from within is
        // not run twice.
        if (!std::exchange(*isDone, true))
            deed();
    };
}

double Tutorial::HearsTapsFrom() { return Clock::now + 0.5; }

void Tutorial::Point(Ref<Object> hand, Ref<Object> piece)
{
    constexpr float room = 260, turned = 80, aside = 0.18f; // of its width, so that its words can be read
    const Rect area = piece->Area();
    // With a canvas 1080 high the lower edge is at -540: a piece at y -300 is low, since -300 -
    // 260 = -560.
    const bool isLow = piece->WorldAt().y - room < -*EternalAppObject::canvasHeight / 2;
    hand->SetAngle(isLow ? turned : 0);
    // For a low piece 200 wide the hand is set 0.18 * 200 = 36 beside the centre.
    hand->SetWorldAt(piece->ToWorld(area.Centre() + Vec2 { isLow ? aside * area.Width() : 0, 0 }));
}

void Tutorial::OpenMenu()
{
    AudioManager::PlayCommon("Game_Back");
    GameMenuNode::OpenMenu();
}

void Tutorial::Settle(protocol::GameMode gameMode)
{
    SingleGameManager& manager = SingleGameManager::Instance();
    manager.settleData = {
        .gameId = manager.gameId,
        .gameLv = manager.level,
        .starNum = 3,
        .isRight = true,
        .isTeaching = true,
        .gameMode = gameMode,
    };
    NodeManager::OpenNode("GameSettleNode");
}
