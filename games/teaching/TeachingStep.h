#pragma once
#include "framework/MultilingualManager.h"
#include "games/teaching/Teaching.h"
#include "stage/Object.h"
#include "stage/Sound.h"

// What a step tells the child, and the words that ask for a tap
class TeachingHint : public Component {
public:
    FIELDS(content, clickToContinue)
    Ref<MultilingualText> content;
    Ref<Object> clickToContinue;
};

// One step of a Teaching. It begins in OnEnableImpl() and ends with Continue(), by itself or at a tap on its trigger.
class TeachingStep : public Component {
public:
    FIELDS(continueTrigger, teachingHint, teaching)
    METHODS(OnEnableImpl, OnDisableImpl, Continue, OnContinueTriggerClick, Continuable, SetContinuable,
        ClickToContinueValue, SetClickToContinueValue, Say, SayThen, Execute, StopRoutine, StopAllRoutines,
        BeforeContinue)
    STATE(continuable, said, atTap, hearsTapsFrom)

    void Enabled() override;
    void Disabled() override;
    virtual void OnEnableImpl();
    virtual void OnDisableImpl();

    void Continue();
    void OnContinueTriggerClick();

    bool Continuable() const { return continuable; } // A tap on the trigger counts, and the hint asks for it.
    void SetContinuable(bool value);
    std::optional<std::string> ClickToContinueValue() const; // the words that ask for it
    void SetClickToContinueValue(std::string_view value);

    // Says a line of the tutorial, 1 for "Game35_1"; tells how many seconds it takes.
    float Say(int line);
    // Says it, and then lets the child try, or continues; a tap on the trigger does so at once.
    void SayThen(int line, std::function<void()> then = nullptr);

    // What the step begins runs on the tutorial, and ends with the step.
    RoutineRef Execute(float delayTime, std::function<void()> completed, bool realtime = false);
    RoutineRef StartRoutine(Routine begun) { return teaching->Start(std::move(begun)); }
    void StopRoutine(RoutineRef begun);
    void StopAllRoutines();

    Event<> BeforeContinue;
    Ref<Object> continueTrigger;
    Ref<TeachingHint> teachingHint;
    Ref<Teaching> teaching; // which it belongs to

private:
    void OnTap();
    Ref<Label> ContinueLabel() const;
    double hearsTapsFrom = 0;
    bool continuable = false;
    Ref<Sound> said;
    std::function<void()> atTap; // in place of what continuable allows
};
