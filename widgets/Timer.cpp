/*
 * Counts game time and writes it into a label. ResetTimer() closes the count and notes the wanted
 * start; AfterUpdate() carries it out through StartTime() or Init(), and Update() then moves
 * currentTime, runs the actions that are due, renews the text when nextTime is reached and handles
 * the end. The sign of refreshSpace gives the direction of these steps. isEnable, isBegin and
 * isTiming tell the state of a count, and CloseTimer() clears the three.
 */
#include "widgets/Timer.h"
#include "stage/HotFix.h"
#include <fmt/format.h>

COMPONENT(Timer, Component)

static Ref<Timer> TimerOf(Ref<Object> target)
{
    const Ref<Timer> timer = target->Find<Timer>();
    return timer ? timer : target->Add<Timer>();
}

Ref<Timer> Timer::CreateTimer(Ref<Object> target, bool isOnce)
{
    const Ref<Timer> timer = TimerOf(target);
    timer->isOnce = isOnce;
    return timer;
}

Ref<Timer> Timer::CreateTimer(Ref<Object> target, float length, TimeFormat format, int refreshSpace, bool isOnce)
{
    const Ref<Timer> timer = CreateTimer(target, isOnce);
    timer->timeFormat = format;
    timer->allLength = length;
    timer->refreshSpace = refreshSpace;
    timer->currentTime = refreshSpace < 1 ? length : 0;
    timer->timerText = target->Find<Label>();
    if (timer->timerText)
        timer->timerText->SetText(timer->GetTimerText(timer->currentTime, format));
    return timer;
}

void Timer::Created()
{
    if (!timerText)
        timerText = Find<Label>();
}

void Timer::Enabled()
{
    isEnable = true;
    if (isAutoPlay)
        ResetTimer(true, 0);
}

void Timer::Disabled() { CloseTimer(); }

void Timer::CloseTimer()
{
    HOTFIX();
    isEnable = isBegin = isTiming = false;
    reset = {};
}

void Timer::Init(float length)
{
    if (length != 0)
        allLength = length;
    if (length < 0 && CountsUp())
        allLength = std::numeric_limits<int>::max();
    if (allLength > 0) // Otherwise it would forget which way it counts.
        refreshSpace = std::clamp(refreshSpace, -allLength, allLength);
    else
        allLength = 0;
    currentTime = CountsUp() ? 0 : allLength;
    // With allLength 10 and refreshSpace -1, currentTime is 10 and nextTime 9.
    nextTime = currentTime + refreshSpace;
    SetTimeText(GetTimerText(currentTime, timeFormat));
}

void Timer::StartTime(float length)
{
    HOTFIX(length);
    // A running or paused count is left alone; to begin anew, ResetTimer() closes it first.
    if (isBegin)
        return;
    Init(length);
    // A fresh copy is taken, so that the actions happen again in each count.
    tempAllUA = allUA;
    // Init() has called the listeners of the text, which may have hidden or destroyed the object.
    if (!IsGone() && object->IsShown())
        isTiming = isEnable = isBegin = true;
}

void Timer::ResetTimer(bool isStartTime, float length)
{
    HOTFIX(isStartTime, length);
    object->SetActive(true);
    if (!object->IsShown())
        return;
    CloseTimer();
    reset = { isStartTime, length };
}

void Timer::PauseTime()
{
    HOTFIX();
    isTiming = false;
}

void Timer::ContinueTime()
{
    HOTFIX();
    isTiming = true;
}

// A count that was started since the reset goes on.
void Timer::AfterUpdate()
{
    HOTFIX();
    if (!reset)
        return;
    const Reset now = *std::exchange(reset, {});
    if (now.isStartTime)
        StartTime(now.length);
    else
        Init(now.length);
}

void Timer::DestroyTimer()
{
    HOTFIX();
    CloseTimer();
    Destroy();
}

void Timer::InsertActionFromTime(float time, Thing* owner, std::function<void()> action)
{
    // The time is a value of currentTime: in a count down from 10, an action at 3 comes after 7
    // seconds.
    allUA[time].Set(owner, std::move(action));
}

void Timer::Clear()
{
    HOTFIX();
    allUA.clear();
    tempAllUA.clear();
}

void Timer::Update()
{
    HOTFIX();
    if (!isTiming || !isEnable)
        return;
    currentTime += CountsUp() ? Clock::step : -Clock::step;

    // The due actions leave the map before they run, since they may call Clear() or start a new
    // count, which changes tempAllUA. Those of one frame run by rising time, whichever way it
    // counts.
    std::vector<Event<>> due;
    std::erase_if(tempAllUA, [&](auto& entry) {
        if (!HasReached(entry.first))
            return false;
        due.push_back(std::move(entry.second));
        return true;
    });
    for (Event<>& action : due)
        action();

    currentTime = std::clamp(currentTime, 0., allLength);
    if (!isTiming || !HasReached(nextTime)) // One of the actions may have stopped it.
        return;
    SetTimeText(GetTimerText(currentTime, timeFormat));

    if (!HasReached(CountsUp() ? allLength : 0)) {
        // It is held within the length, so that the last text comes at the end: a length of 10
        // with a space of -3 shows 10, 7, 4, 1, 0.
        nextTime = std::clamp(nextTime + refreshSpace, 0., allLength);
        return;
    }
    // The count is closed before endAction, so that a listener can call StartTime(), which refuses
    // while isBegin is set.
    if (isOnce)
        CloseTimer();
    else
        ResetTimer(true, 0);
    if (object->IsShown())
        endAction();
}

std::string Timer::GetTimeText(double value, bool fill)
{
    HOTFIX_STATIC(value, fill);
    // This rounds, while the forms with a colon cut off: 0.6 gives 1 here, but 00:00 as MMSS.
    return fmt::format("{:0{}}", std::llround(value), fill ? 2 : 1);
}

std::string Timer::GetTimerText(double time, TimeFormat format)
{
    HOTFIX(time, format);
    // Beyond the range of int the conversion would be undefined.
    const auto whole = int(std::min(time, double(std::numeric_limits<int>::max())));
    if (format != TimeFormat::SS && format != TimeFormat::S) {
        const bool hasDays = format == TimeFormat::DDHHMMSS || format == TimeFormat::DDHHMM;
        days = hasDays ? whole / 86400 : 0;
        // With days, 93784 seconds are 1 day, 2 hours, 3 minutes and 4 seconds: 26 - 24 hours and
        // 1563 - 120 - 1440 minutes.
        hours = format == TimeFormat::MMSS ? 0 : whole / 3600 - days * 24;
        minutes = whole / 60 - hours * 60 - days * 1440;
        seconds = whole % 60;
    }
    const auto clock = [&](std::string_view colon) {
        return fmt::format("{:02}{}{:02}{}{:02}", hours, colon, minutes, colon, seconds);
    };
    switch (format) {
    case TimeFormat::HHMMSS:
        return clock(":");
    case TimeFormat::HHMMSSSpecial2:
        return clock("  :  ");
    case TimeFormat::HHMMSSSpecial:
        return clock("<color=#F74C30>  :  </color>");
    case TimeFormat::MMSS:
        return fmt::format("{:02}:{:02}", minutes, seconds);
    case TimeFormat::SS:
        return GetTimeText(time, true);
    case TimeFormat::S:
        return GetTimeText(time, false);
    case TimeFormat::DDHHMMSS: {
        const auto grey = [](std::string_view word) { return fmt::format("<color=#8c8c8c>   {}   </color>", word); };
        return fmt::format("   {:02}{}{:02}{}{:02}{}{:02}{}", days, grey("天"), hours, grey("时"), minutes, grey("分"),
            seconds, grey("秒"));
    }
    case TimeFormat::DDHHMM:
        return fmt::format("{:02}天{:02}时{:02}分", days, hours, minutes);
    default:
        return "";
    }
}

void Timer::SetTimeText(const std::string& text)
{
    HOTFIX(text);
    if (!text.empty())
        timerTxtAction(std::atof(text.c_str()));
    if (!timerText)
        return;
    std::string whole = timeTxtFormat.empty() ? text : timeTxtFormat;
    // The search goes on behind what was put in. The format ({0}s) with 08 becomes (08s).
    for (size_t at = 0; (at = whole.find("{0}", at)) != whole.npos; at += text.size())
        whole.replace(at, 3, text);
    timerText->SetText(whole);
}

void Timer::SetTimeTextColor(Color color)
{
    HOTFIX(color);
    timerText->SetColor(color);
}
