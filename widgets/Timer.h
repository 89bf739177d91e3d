#pragma once
#include "stage/Label.h"
#include "stage/Object.h"
#include <map>

enum class TimeFormat {
    None,
    HHMMSS,         // 01:02:05
    MMSS,           // 62:05
    SS,             // 3725, 08
    S,              // 3725, 8
    HHMMSSSpecial2, // 01  :  02  :  05
    HHMMSSSpecial,  // the same with coloured colons
    DDHHMMSS,       // 01 天 02 时 03 分 04 秒, the words in grey
    DDHHMM          // 01天02时03分
};
CHOICES(TimeFormat, None, HHMMSS, MMSS, SS, S, HHMMSSSpecial2, HHMMSSSpecial, DDHHMMSS, DDHHMM)

// A clock that is seen: it counts game time down to zero, or up from it, and writes it into its object's label.
//     Clock  Label style=number  Timer allLength=10 timeFormat=MMSS isOnce=yes
class Timer : public Component {
public:
    FIELDS(isAutoPlay, allLength, refreshSpace, timeFormat, isOnce, timeTxtFormat, timerText, currentTime)
    METHODS(StartTime, ResetTimer, PauseTime, ContinueTime, CloseTimer, GetShowTime, endAction, timerTxtAction,
        DestroyTimer, Clear, IsTiming, GetTimerText, GetTimeText, GetNum, SetTimeText, SetTimeTextColor)
    STATE(reset, nextTime, isEnable, isBegin, isTiming, hours, minutes, seconds, days)

    bool isAutoPlay = false;  // begins whenever it is shown
    double allLength = 10;    // in seconds
    double refreshSpace = -1; // how often the text changes; below 0 it counts down, above 0 up
    TimeFormat timeFormat = TimeFormat::SS;
    bool isOnce = false;       // otherwise it begins again at each end
    std::string timeTxtFormat; // around what is shown: "({0}s)"
    Ref<Label> timerText;      // none: its object's
    double currentTime = 0;
    Event<> endAction;            // at each end
    Event<double> timerTxtAction; // what is shown now; only for formats that are one number

    // The object's clock, made when there is none. It does not start yet.
    //     Timer::CreateTimer(panel, true)->endAction.Set<&Panel::OnTimeOver>(this);
    static Ref<Timer> CreateTimer(Ref<Object> target, bool isOnce);
    static Ref<Timer> CreateTimer(Ref<Object> target, float length, TimeFormat format, int refreshSpace, bool isOnce);

    void StartTime(float length);                    // 0: as long as before; below 0 while it counts up: without an end
    void ResetTimer(bool isStartTime, float length); // at the end of this frame, and shows its object
    void PauseTime();
    void ContinueTime();
    void CloseTimer(); // also a reset that is still to come
    void DestroyTimer();
    void InsertActionFromTime(float time, Thing* owner, std::function<void()> action); // from the next start on
    void Clear();                                                                      // those actions

    bool IsTiming() const { return isTiming; }
    std::string GetTimerText(double time, TimeFormat format);
    static std::string GetTimeText(double value, bool fill);
    static double GetNum(double value, double low, double high) { return std::clamp(value, low, high); }
    void SetTimeText(const std::string& text);
    std::string GetShowTime() const { return timerText ? timerText->Text() : ""; }
    void SetTimeTextColor(Color color);

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Update() override;
    void AfterUpdate() override;

private:
    bool CountsUp() const { return refreshSpace > 0; }
    bool HasReached(double time) const { return CountsUp() ? currentTime >= time : currentTime <= time; }
    void Init(float length);

    struct Reset {
        FIELDS(isStartTime, length)
        bool isStartTime;
        float length;
    };
    std::optional<Reset> reset;                        // for the end of this frame
    int hours = 0, minutes = 0, seconds = 0, days = 0; // of the last text that had some
    double nextTime = 0;                               // when the text changes next
    bool isEnable = false;                             // It may run.
    bool isBegin = false;                              // A count was started, and has not ended.
    bool isTiming = false;                             // It is not paused.
    std::map<double, Event<>> allUA, tempAllUA; // what happens at a time; the latter are still to come in this count
};
