#pragma once
#include "games/teaching/BaseTeaching.h"
#include "stage/HotFix.h"
#include "stage/Sound.h"

class CommonAnimationNew;
class SequenceAnimation;

// One step of a tutorial. It begins in Started() and ends with Next(), by itself or at a tap on its trigger.
class BaseTeachingStep : public Component {
public:
    FIELDS(Index, trigger, nextTipCa, teaching, speaker)
    METHODS(Init, OnClickEnd, Next, IsCan, SetIsCan, Say, SayThen, ShowWay, Execute, StartRoutine, StopRoutine,
        StopAllRoutines, NextPiece)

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

    // The hand goes from one thing to another, again and again, while no finger is down.
    using Which = std::function<Ref<Object>()>;
    Routine ShowWay(Ref<Object> hand, Which from, Which to);

    // What the step begins runs on the tutorial: the step itself is hidden when it ends.
    RoutineRef Execute(float delayTime, std::function<void()> onDelayEnd, bool realtime = false);
    RoutineRef StartRoutine(Routine begun) { return teaching->Start(std::move(begun)); }
    void StopRoutine(RoutineRef begun) { teaching->Stop(begun); }
    void StopAllRoutines() { teaching->StopAll(); }

    int Index = 0; // among the tutorial's steps
    Ref<Object> trigger;
    Ref<CommonAnimationNew> nextTipCa; // hidden at first
    Ref<BaseTeaching> teaching;
    Ref<SequenceAnimation> speaker;       // moves while it speaks
    std::vector<Ref<Sound>> soundSources; // end with the step
    std::function<void()> Callback;       // in place of Next at a tap on the trigger

    void Update() override;

protected:
    // What the child should touch now. Who does nothing for long is shown it; where there is none, the line is
    // repeated.
    virtual Ref<Object> NextPiece();

private:
    bool isCan = false;
    std::string line; // the last one said
    float idleTime = 0;
};
