#include "games/framework/TaskTeachingPnl.h"
#include "framework/AudioManager.h"
#include "framework/DataManager.h"
#include "games/framework/GameSettleNode.h"
#include "stage/Random.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(TaskTeachingPnl, Component)

void TaskTeachingPnl::Init(bool isRight, int time)
{
    HOTFIX(isRight, time);
    title->SetText(DataManager::GetRandomSettleLage());
    winRobot->SetSprite(Sprite(fmt::format("Common/OtherSprite/robot_{}", Random::Between(0, 2))));
    countCa->pointAnimationList[0].endAction.Set(this, [this] { winIcon->SetActive(true); });
    UiEventListener::Get(btnClose_1, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { Exit(); });
}

void TaskTeachingPnl::Started()
{
    HOTFIX();
    AudioManager::PlayCommon("GameEnterOrExit");
    countCa->PlayPoint(0);
}

void TaskTeachingPnl::Exit()
{
    HOTFIX();
    if (!std::exchange(isCanClick, false))
        return;
    countCa->pointAnimationList[1].endAction.Set(this, [this] { settleNode->Close(true); });
    AudioManager::PlayCommon("GameEnterOrExit");
    countCa->PlayPoint(1);
}
