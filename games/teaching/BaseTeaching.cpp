#include "games/teaching/BaseTeaching.h"
#include "games/framework/GameMenuNode.h"
#include "games/framework/SingleGameManager.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/teaching/BaseTeachingStep.h"
#include "games/teaching/GameTeachingNode.h"
#include "stage/HotFix.h"
#include "widgets/SafeAreaMoveDown.h"
#include "widgets/UiEventListener.h"

COMPONENT(BaseTeaching, Tutorial)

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
    UiEventListener::Get(BtnMenu)->onClick.Set(this, [](Ref<Object>) { OpenMenu(); });
    for (const Ref<Object>& button : { btn_Skip, EndBtn })
        if (button)
            UiEventListener::Get(button)->onClick.Set(
                this, [](Ref<Object>) { GameTeachingNode::CloseGameTeaching(true); });
    if (AgainBtn)
        UiEventListener::Get(AgainBtn)->onClick.Set(this, [this](Ref<Object>) {
            if (const Ref<GameTeachingNode> node = NodeManager::GetNode<GameTeachingNode>())
                node->Replay(object);
        });
}

int BaseTeaching::ThemeIndex(int64_t serverTime) const
{
    HOTFIX(serverTime);
    return 0;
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
    const Ref<Object> step = gameSteps.at(num);
    currentStep = step->Find<BaseTeachingStep>();
    step->SetActive(true);
}

void BaseTeaching::OpenSettle()
{
    HOTFIX();
    if (!std::exchange(isSettle, false))
        return;
    Settle(SingleGameManager::Instance().gameMode);
}

RoutineRef BaseTeaching::Execute(float delayTime, std::function<void()> onDelayEnd, bool realtime)
{
    HOTFIX(delayTime, onDelayEnd, realtime);
    return routine = Start(ExecuteEnumerator(delayTime, std::move(onDelayEnd), realtime));
}
