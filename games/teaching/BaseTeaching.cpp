#include "games/teaching/BaseTeaching.h"
#include "framework/AudioManager.h"
#include "framework/NodeManager.h"
#include "games/framework/GameMenuNode.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/teaching/BaseTeachingStep.h"
#include "stage/HotFix.h"
#include "utils/WaitForUtils.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UiEventListener.h"

COMPONENT(BaseTeaching, Component)

static void HideEffects()
{
    const Ref<BaseTeaching> teaching =
        SingleGameManager::Instance().gameRootNode->currentTeachStep->Find<BaseTeaching>();
    if (!teaching)
        return;
    for (const Ref<Object>& effect : teaching->effects)
        effect->SetActive(false);
}

void BaseTeaching::Started()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, 20);
    GameMenuNode::hideTutorialEffects = HideEffects;
    UiEventListener::Get(BtnMenu)->onClick.Set(this, [](Ref<Object>) {
        AudioManager::Instance()->PlayTempSound("Game_Back", "CommonResources");
        NodeManager::OpenFloatNode<GameMenuNode>();
    });
}

Ref<BaseTeachingStep> BaseTeaching::CurrentStep() const
{
    if (currentStep || gameSteps.empty())
        return currentStep;
    return gameSteps.front()->Find<BaseTeachingStep>();
}

void BaseTeaching::ShowNextStep(int num)
{
    HOTFIX(num);
    if (num >= std::ssize(gameSteps))
        return;
    const Ref<Object> step = gameSteps.at(size_t(num));
    currentStep = step->Find<BaseTeachingStep>();
    step->SetActive(true);
}

void BaseTeaching::OpenSettle()
{
    HOTFIX();
    if (!std::exchange(isSettle, false))
        return;
    SingleGameManager& manager = SingleGameManager::Instance();
    manager.settleData = {
        .gameId = manager.gameId,
        .gameLv = manager.level,
        .starNum = 3,
        .isRight = true,
        .isTeaching = true,
        .gameMode = manager.gameMode,
    };
    NodeManager::OpenNode("GameSettleNode");
}

RoutineRef BaseTeaching::Execute(float delayTime, std::function<void()> onDelayEnd, bool realtime)
{
    HOTFIX(delayTime, onDelayEnd, realtime);
    return routine = Start(ExecuteEnumerator(delayTime, std::move(onDelayEnd), realtime));
}

Routine BaseTeaching::ExecuteEnumerator(float delayTime, std::function<void()> onDelayEnd, bool realtime)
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
