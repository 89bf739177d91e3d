#pragma once
#include "framework/MultilingualManager.h"
#include "games/teaching/Tutorial.h"
#include "stage/Object.h"

class BaseTeachingStep;

// The tutorial of a game: steps that follow each other, and three stars at the end. In its template the first step is
// active and the others are not; the last one calls OpenSettle.
//
//     Game7Teaching  fill=0   Game7Teaching gameSteps=Step1,Step2 BtnMenu=Frame/Menu
//       Step1        fill=0   Game7Step1 teaching=. Index=0 trigger=Step1
class BaseTeaching : public Tutorial {
public:
    FIELDS(gameSteps, text_Content, txt_Tittle, BtnMenu, btn_Skip, AgainBtn, EndBtn, effects, moveDownObjects)
    METHODS(ThemeIndex, ShowNextStep, OpenSettle, Execute)
    STATE(routine, currentStep, isSettle)

    void Started() override;
    virtual int ThemeIndex(int64_t serverTime) const; // its look at this time

    Ref<BaseTeachingStep> CurrentStep() const;
    void ShowNextStep(int num);
    void OpenSettle(); // once

    // Acts after a while, even when the step that asked for it is over; without a time after this frame.
    RoutineRef Execute(float delayTime, std::function<void()> onDelayEnd, bool realtime = false);

    std::vector<Ref<Object>> gameSteps;
    Ref<MultilingualText> text_Content, txt_Tittle;
    Ref<Object> BtnMenu;
    Ref<Object> btn_Skip, AgainBtn, EndBtn;   // only outside of a running game, in a GameTeachingNode
    std::vector<Ref<Object>> effects;         // The menu hides them when the child chooses there.
    std::vector<Ref<Object>> moveDownObjects; // below a notch
    RoutineRef routine;                       // begun last by Execute; ends with the step

private:
    Ref<BaseTeachingStep> currentStep;
    bool isSettle = true; // It can still end.
};
