#pragma once
#include "stage/Component.h"
#include "stage/Event.h"

namespace Orix::EngineCoreModule {

enum class TimerValueChangedCausation {
    Time,   // It went on by itself, or began its next round.
    Modify, // Code set a value.
};

struct TimerSnapshot {
    FIELDS(timing, realtime, loopTime, from, to, time, progress, second)
    bool timing, realtime;
    int loopTime;
    float from, to, time, progress, second;
};

// Counts up or down from one value to another while its object is shown, and tells of it. At the end it stops, or
// begins again `loopTime` times (negative: for ever).
class Timer : public Component {
public:
    FIELDS(timing, realtime, loopTime, from, to, time, progress, Second)
    METHODS(Completed, From, To, Time, Progress, SetFrom, SetTo, SetTime, SetProgress, Snapshot, ToString, Clamp,
        InverseLerp, Lerp, TimeChanged, SecondChanged, ProgressChanged)

    using Causation = TimerValueChangedCausation;
    using ChangeEvent = Event<Ref<Timer>, Causation, float, float>; // the new value, and by how much it changed

    bool timing = false; // Set it to start.
    bool realtime = false;
    int loopTime = 0;
    float Second = 0; // the whole seconds of `time`

    Event<Ref<Timer>> Completed;
    ChangeEvent TimeChanged, SecondChanged, ProgressChanged;

    float From() const { return from; }
    float To() const { return to; }
    float Time() const { return time; }
    float Progress() const { return progress; }

    // What no count can have throws, and changes nothing.
    void SetFrom(float value, Causation causation = Causation::Modify);
    void SetTo(float value, Causation causation = Causation::Modify);       // may be infinite
    void SetTime(float value, Causation causation = Causation::Modify);     // is kept between `from` and `to`
    void SetProgress(float value, Causation causation = Causation::Modify); // 0 to 1

    TimerSnapshot Snapshot() const { return { timing, realtime, loopTime, from, to, time, progress, Second }; }
    std::string ToString() const; // "2.50"

    static float Clamp(float value, float a, float b); // whichever of the two is larger
    static float InverseLerp(float value, float a, float b);
    static float Lerp(float a, float b, float t) { return a + (b - a) * t; }

    void Update() override;
    void Changed() override; // timer.time = 9 does as SetTime does.

private:
    void SetEnd(float& end, float value, Causation causation);
    void MoveTo(float newTime, Causation causation);

    float from = 0, to = 0, time = 0, progress = 1;
    struct Values {
        float from = 0, to = 0, time = 0, progress = 1;
    };
    Values told; // what the listeners know
};

}
