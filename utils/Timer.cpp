#include "utils/Timer.h"
#include "stage/Log.h"
#include <cmath>
#include <fmt/format.h>
#include <stdexcept>

namespace Orix::EngineCoreModule {
// Templates know the clock on the screen as Timer.
static const Enlist<Timer, Component> enlistedTimer { "EngineTimer" };

static void CheckNumber(float value)
{
    if (std::isnan(value))
        throw std::invalid_argument("不允许设置为非数字。 (value)");
}

void Timer::SetFrom(float value, Causation causation)
{
    if (std::isinf(value))
        throw std::overflow_error("不允许设置为无穷。");
    SetEnd(from, value, causation);
}

void Timer::SetTo(float value, Causation causation) { SetEnd(to, value, causation); }

void Timer::SetEnd(float& end, float value, Causation causation)
{
    CheckNumber(value);
    if (value == end)
        return;
    end = value;
    told.from = from, told.to = to;
    MoveTo(Clamp(time, from, to), causation);
}

void Timer::SetTime(float value, Causation causation)
{
    CheckNumber(value);
    value = Clamp(value, from, to);
    if (value != time)
        MoveTo(value, causation);
}

void Timer::SetProgress(float value, Causation causation)
{
    CheckNumber(value);
    if (value < 0 || value > 1)
        throw std::overflow_error("不允许设置为小于 0 或大于 1 的值。");
    if (value == progress)
        return;
    if (std::isinf(to))
        MoveTo(value == 0 ? from : to, causation);
    else
        MoveTo(Lerp(from, to, value), causation);
}

void Timer::MoveTo(float newTime, Causation causation)
{
    const float change = newTime - time, second = std::trunc(newTime), secondChange = second - Second;
    if (change != 0) {
        told.time = time = newTime;
        TimeChanged(this, causation, newTime, change);
        Second = second;
        if (secondChange != 0)
            SecondChanged(this, causation, second, secondChange);
    }

    const float newProgress = InverseLerp(time, from, to), progressChange = newProgress - progress;
    if (progressChange != 0) {
        told.progress = progress = newProgress;
        ProgressChanged(this, causation, newProgress, progressChange);
    }
}

void Timer::Changed()
{
    const Values wanted { from, to, time, progress }, before = told;
    from = before.from, to = before.to, time = before.time, progress = before.progress;
    SetFrom(wanted.from);
    SetTo(wanted.to);
    if (wanted.time != before.time)
        SetTime(wanted.time);
    else if (wanted.progress != before.progress)
        SetProgress(wanted.progress);
}

void Timer::Update()
{
    if (!timing)
        return;
    const float step = realtime ? Clock::realStep : Clock::step;
    MoveTo(std::abs(to - time) <= step ? to : time + std::copysign(step, to - time), Causation::Time);
    if (time != to)
        return;

    timing = false;
    Completed(this);
    if (timing) {
        WriteLog(LogKind::Error, "不允许在 Completed 中将 timing 设置为 True ，想要循环计时，请使用 loopTime 来控制。");
        timing = false;
    }
    if (loopTime == 0)
        return;
    if (loopTime > 0)
        --loopTime;
    SetTime(from, Causation::Time);
    timing = true;
}

std::string Timer::ToString() const { return fmt::format("{:.2f}", time); }

float Timer::Clamp(float value, float a, float b) { return std::clamp(value, std::min(a, b), std::max(a, b)); }

float Timer::InverseLerp(float value, float a, float b)
{
    if (value == b || a == b)
        return 1;
    return value == a ? 0 : float((double(value) - a) / (double(b) - a));
}
}
