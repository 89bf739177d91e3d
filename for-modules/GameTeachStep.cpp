#include "for-modules/GameTeachStep.h"
#include "widgets/CommonAnimation.h"
#include "widgets/UiEventListener.h"

COMPONENT(BaseGameTeaching, Component)
COMPONENT(GameTeachStep, Component)
COMPONENT(GameTeachEnd, GameTeachStep)

// ---- The tutorial ----

void BaseGameTeaching::Created()
{
    HOTFIX();
    UiEventListener::Get(btn_Skip)->onClick.Set<&BaseGameTeaching::OnClickSkip>(this);
    for (const Ref<Object>& child : StepNode->Children()) {
        steps.push_back(child->Find<GameTeachStep>());
        steps.back()->Main = this;
    }
}

void BaseGameTeaching::OnClickSkip()
{
    HOTFIX();
    GameTeachingNode::CloseGameTeaching(true);
}

void BaseGameTeaching::RepStep(int step)
{
    HOTFIX(step);
    if (step >= 0 && step < std::ssize(steps))
        steps.at(step)->object->SetActive(true);
}

// ---- A step ----

void GameTeachStep::Started()
{
    HOTFIX();
    if (trigger)
        UiEventListener::Get(trigger)->onClick.Set<&GameTeachStep::NextStep>(this);
    if (nextTips) {
        nextTips->SetActive(false);
        tipsShakeAnim = nextTips->Find<CommonAnimation>();
        if (tipsShakeAnim)
            tipsShakeAnim->angleEndAction.Set<&GameTeachStep::DelayShakeNextTips>(this);
    }
    if (!FristTipsAnim)
        return ShowNextTips();
    FristTipsAnim->scaleEndAction.Set<&GameTeachStep::ShowNextTips>(this);
    FristTipsAnim->Play();
}

void GameTeachStep::SetDoneState(bool value)
{
    HOTFIX(value);
    isDone = value;
    if (!nextTips)
        return;
    nextTips->SetActive(isDone);
    if (isDone && tipsShakeAnim)
        tipsShakeAnim->Play();
}

void GameTeachStep::ShowNextTips()
{
    HOTFIX();
    if (!tipsShakeAnim || !isDone)
        return;
    nextTips->SetActive(true);
    tipsShakeAnim->Play();
}

void GameTeachStep::DelayShakeNextTips()
{
    HOTFIX();
    constexpr float rest = 3;
    Stop(shakeRoutine);
    shakeRoutine = AfterReal(rest, [this] { tipsShakeAnim->Play(); });
}

void GameTeachStep::DelayCallBack(float time, std::function<void()> callBack)
{
    HOTFIX(time, callBack);
    routine = AfterReal(time, std::move(callBack));
}

void GameTeachStep::StopDelayAction()
{
    HOTFIX();
    Stop(std::exchange(routine, {}));
}

void GameTeachStep::NextStep()
{
    HOTFIX();
    if (!isDone)
        return;
    object->SetActive(false); // What it waits for ends with it.
    if (nextStep)
        nextStep->object->SetActive(true);
    else
        GameTeachingNode::CloseGameTeaching(false);
}

// ---- The last step ----

static void Show(const Ref<CommonAnimation>& animation)
{
    if (!animation)
        return;
    animation->object->SetActive(true);
    animation->Play();
}

void GameTeachEnd::Started()
{
    HOTFIX();
    GameTeachStep::Started();
    SetContent();
    if (rePlayAnim)
        UiEventListener::Get(rePlayAnim->object)->onClick.Set<&GameTeachEnd::OnRePlay>(this);
    if (teachEndAnim)
        UiEventListener::Get(teachEndAnim->object)->onClick.Set<&GameTeachEnd::OnTeachEnd>(this);
}

void GameTeachEnd::Enabled()
{
    HOTFIX();
    for (const Ref<CommonAnimation>& part : { tipsAnim, rePlayAnim, teachEndAnim })
        if (part)
            part->object->SetActive(false);
    tipsAnim->scaleEndAction.Set<&GameTeachEnd::ShowOption>(this);
    Show(tipsAnim);
}

void GameTeachEnd::SetContent() { HOTFIX(); }

void GameTeachEnd::ShowOption()
{
    HOTFIX();
    Show(rePlayAnim);
    Show(teachEndAnim);
}

void GameTeachEnd::OnTeachEnd()
{
    HOTFIX();
    NextStep();
}

void GameTeachEnd::OnRePlay()
{
    HOTFIX();
    if (const Ref<GameTeachingNode> node = NodeManager::GetNode<GameTeachingNode>())
        node->Replay(Go);
}
