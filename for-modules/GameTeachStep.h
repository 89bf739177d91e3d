#pragma once
#include "framework/MultilingualManager.h"
#include "games/teaching/GameTeachingNode.h"

class CommonAnimation;
class GameTeachStep;

// A tutorial as a chain of steps, each of which names the next one. Its template alone tells it; no code is needed.
//
//     Game7Teaching  fill=0   BaseGameTeaching btn_Skip=Skip StepNode=Steps
//       Steps        fill=0
//         Look       fill=0   GameTeachStep trigger=Steps/Look nextTips=Steps/Look/Hand nextStep=Steps/End
//         End        fill=0 active=no   GameTeachEnd tipsAnim=… rePlayAnim=… teachEndAnim=… Go=.
//       Skip         …
class BaseGameTeaching : public Component {
public:
    FIELDS(btn_Skip, txt_Tittle, StepNode)
    METHODS(OnClickSkip, RepStep)
    STATE(steps)

    void Created() override;
    void OnClickSkip();
    void RepStep(int step); // shows it again

    Ref<Object> btn_Skip, StepNode;
    Ref<MultilingualText> txt_Tittle;
    std::vector<Ref<GameTeachStep>> steps; // the children of StepNode
};

class GameTeachStep : public Component {
public:
    FIELDS(nextStep, trigger, nextTips, FristTipsAnim, isDone)
    METHODS(NextStep, DoneState, SetDoneState, ShowNextTips, DelayCallBack, StopDelayAction, DelayShakeNextTips)
    STATE(Main, tipsShakeAnim, routine, shakeRoutine)

    void Started() override;
    virtual void NextStep();

    bool DoneState() const { return isDone; } // It may end, and its hint says so.
    void SetDoneState(bool value);
    void ShowNextTips();
    void DelayCallBack(float time, std::function<void()> callBack); // in real time, unless the step ends before
    void StopDelayAction();

    Ref<BaseGameTeaching> Main;
    Ref<GameTeachStep> nextStep; // none: the tutorial ends
    Ref<Object> trigger, nextTips;
    Ref<CommonAnimation> FristTipsAnim; // The hint waits for its end.

private:
    void DelayShakeNextTips();

    bool isDone = true;
    Ref<CommonAnimation> tipsShakeAnim; // of nextTips
    RoutineRef routine, shakeRoutine;
};

// The last step: a message, then the choice to see it all again or to end.
class GameTeachEnd : public GameTeachStep {
public:
    FIELDS(text_Content, tipsAnim, rePlayAnim, teachEndAnim, Go)
    METHODS(SetContent, ShowOption, OnTeachEnd, OnRePlay)

    void Started() override;
    void Enabled() override;
    virtual void SetContent();
    void ShowOption();
    void OnTeachEnd();
    void OnRePlay();

    Ref<MultilingualText> text_Content;
    Ref<CommonAnimation> tipsAnim, rePlayAnim, teachEndAnim;
    Ref<Object> Go; // the tutorial
};
