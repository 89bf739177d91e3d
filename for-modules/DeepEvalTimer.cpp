/*
 * Runs a clock for one question and passes that question's number to the panel above when time is
 * up. RestartTimer stores the number before it starts the clock, because EndAction reads it only
 * at the end.
 */
#include "for-modules/DeepEvalTimer.h"
#include "pages/evaluation/DeepEvaPanel.h"
#include "stage/HotFix.h"

COMPONENT(DeepEvalTimer, Component)

void DeepEvalTimer::Created()
{
    timer->refreshSpace = 1;
    timer->isOnce = true;
    timer->endAction.Set<&DeepEvalTimer::EndAction>(this);
}

void DeepEvalTimer::Init()
{
    HOTFIX();
    SetTimerVisible(false);
}

void DeepEvalTimer::SetTimerVisible(bool isVisible)
{
    HOTFIX(isVisible);
    timer->object->SetActive(isVisible);
}

void DeepEvalTimer::RestartTimer(float seconds, int question)
{
    HOTFIX(seconds, question);
    questionIndex = question;
    if (seconds <= 0)
        return SetTimerVisible(false);
    timer->allLength = seconds;
    timer->ResetTimer(true, seconds);
}

void DeepEvalTimer::SetEndAction(std::function<void()> action)
{
    HOTFIX(action);
    timer->endAction.Set(this, std::move(action));
}

void DeepEvalTimer::EndAction()
{
    HOTFIX();
    // The panel is looked up at that moment; without one above, nothing happens.
    if (const Ref<DeepEvaPanel> panel = object->FindAbove<DeepEvaPanel>())
        panel->TimeEndAnswerQuestion(questionIndex);
}
