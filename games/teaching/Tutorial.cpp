#include "games/teaching/Tutorial.h"
#include "framework/AudioManager.h"
#include "framework/NodeManager.h"
#include "games/framework/GameMenuNode.h"
#include "games/framework/SingleGameManager.h"
#include "net/protocol/messages.pb.h"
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
        if (!std::exchange(*isDone, true))
            deed();
    };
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
