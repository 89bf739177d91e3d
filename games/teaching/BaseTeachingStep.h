#pragma once
#include "games/teaching/BaseTeaching.h"
#include "stage/HotFix.h"
#include "stage/Sound.h"

class CommonAnimationNew;
class SequenceAnimation;

// One step of a tutorial. It begins in Started() and ends with Next(), by itself or at a tap on its trigger.
class BaseTeachingStep : public Component {
public:
    FIELDS(Index, trigger, nextTipCa, teaching, speaker, soundSources)
    METHODS(Init, OnClickEnd, Next, IsCan, SetIsCan, Say, SayThen, ShowWay, Execute, StopRoutine, StopAllRoutines,
        NextPiece, NextWay)
    STATE(isCan, line, idleTime, begun, helper)

    virtual void Init(bool isCan, std::function<void()> callback = nullptr, bool isNeed = true);
    virtual void OnClickEnd(Ref<Object> clicked);
    void Next();

    bool IsCan() const { return isCan; }
    void SetIsCan(bool value); // true: a tap on the trigger counts, and the hint for it shows

    // Says a line of the game, "Game7_1", until the step ends; tells how many seconds it takes. A tap on the speaker
    // says it again.
    float Say(std::string_view voice);
    // Says it, and then lets the child try, or goes on to the next step; a tap on the trigger does so at once.
    void SayThen(std::string_view voice, std::function<void()> then = nullptr);

    // The hand goes from place to place, or taps on the only one, again and again, while no finger is down.
    using Way = std::function<std::vector<Vec3>()>;
    Routine ShowWay(Ref<Object> hand, Way way);

    // What the step begins runs on the tutorial: the step itself is hidden when it ends. Its routines end with it; of
    // what waits by Execute only the last one.
    RoutineRef Execute(float delayTime, std::function<void()> onDelayEnd, bool realtime = false);
    RoutineRef StartRoutine(Routine started) { return EndWithStep(teaching->Start(std::move(started))); }
    RoutineRef EndWithStep(RoutineRef started) { return begun.emplace_back(started); }
    void StopRoutine(RoutineRef routine);
    void StopAllRoutines();

    int Index = 0; // among the tutorial's steps
    Ref<Object> trigger;
    Ref<CommonAnimationNew> nextTipCa; // hidden at first
    Ref<BaseTeaching> teaching;
    Ref<SequenceAnimation> speaker;       // moves while it speaks
    std::vector<Ref<Sound>> soundSources; // end with the step
    std::function<void()> Callback;       // in place of Next at a tap on the trigger

    void Update() override;

protected:
    // What the child should touch now, and the way along which it is drawn; by default it is tapped. Who does nothing
    // for long hears the line again, and from then on a hand shows it. None: the step has a hand of its own.
    virtual Ref<Object> NextPiece();
    virtual std::vector<Vec3> NextWay();
    virtual void SayAgain(); // the last line, with what belongs to it

    std::string line; // the last one said

private:
    void Help(Ref<Object> next);

    bool isCan = false;
    float idleTime = 0;
    std::vector<RoutineRef> begun;
    Ref<Object> helper; // the hand, once the child has needed it
};
