#pragma once
#include "games/teaching/Tutorial.h"

class TeachingStep;

// A tutorial whose steps follow each other by the number at the end of their class names, however they are listed. To
// continue from the last one ends it with three stars.
//
//     Game35Teaching  fill=0   Game35Teaching btnMenu=Frame/Menu steps=Look,Tap
//       Look          fill=0   Game35Step1 continueTrigger=Look
//       Tap           fill=0   Game35Step2
class Teaching : public Tutorial {
public:
    FIELDS(btnMenu, steps, moveDownObjects)
    METHODS(AwakeImpl, OnEnableImpl, OnDisableImpl, Current, AudioPath, Continue, OnMenuClick, Execute)
    STATE(index)

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    virtual void AwakeImpl();
    virtual void OnEnableImpl();
    virtual void OnDisableImpl();

    Ref<TeachingStep> Current() const;
    std::optional<std::string> AudioPath() const; // where its voices lie; none without a number in its class name
    void Continue();
    void OnMenuClick();

    // Acts after a while, unless the step ends before.
    RoutineRef Execute(float delayTime, std::function<void()> completed, bool realtime = false);

    Ref<Object> btnMenu;
    std::vector<Ref<TeachingStep>> steps;     // in their order, once it is shown
    std::vector<Ref<Object>> moveDownObjects; // below a notch

private:
    int index = 0; // of the current step
};
