/*
 * Two watchers that return early from Update when RuntimeTool reports no test channel. One
 * compares the object's world position with the one it remembered and logs the difference; the
 * other outlines the object's area and lets the line colour wander through Turn.
 */
#include "for-modules/PlaceChecks.h"
#include "for-modules/DebugLines.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "utils/MiscUtils.h"
#include <fmt/format.h>

COMPONENT(PositionChecker, Component)
COMPONENT(RectTransformRemainder, Component)

void PositionChecker::Started() { last = object->WorldAt(); }

void PositionChecker::Update()
{
    const Vec3 now = object->WorldAt();
    if (now == last || !RuntimeTool::IsTestChannel())
        return;
    const auto text = [](Vec3 at) { return fmt::format("({:.1f}, {:.1f}, {:.1f})", at.x, at.y, at.z); };
    WriteLog(LogKind::Error, fmt::format("<color=#FFFFFF>位置从 {} 变为 {}。</color>", text(last), text(now)));
    // Without this the same shift would be logged again on the next update.
    last = now;
}

// Red, yellow, green, cyan, blue, magenta, red: one channel at a time goes up or down.
static void Turn(Color& color)
{
    constexpr float step = 1 / 255.f;
    float* channels[] = { &color.r, &color.g, &color.b };
    for (int i = 0; i < 3; ++i) {
        float &full = *channels[i], &next = *channels[(i + 1) % 3], &former = *channels[(i + 2) % 3];
        // The first channel at 1 whose successor is below 1 decides: (1, 1, 0) skips red and lets
        // green pull red down. White, or a colour with no channel at 1, stays as it is.
        if (full < 1 || next >= 1)
            continue;
        if (former > 0)
            former = std::max(former - step, 0.f);
        else
            next = std::min(next + step, 1.f);
        return;
    }
}

void RectTransformRemainder::Update()
{
    if (!RuntimeTool::IsTestChannel())
        return;
    // The max keeps an interval of 0 from dividing by zero.
    if (gradient && Clock::frame % std::max(intervalFrames, 1) == 0)
        for (int i = 0; i < gradientTimes; ++i)
            Turn(color);
    const Rect area = object->Area();
    const Vec2 corners[] = { area.min, { area.max.x, area.min.y }, area.max, { area.min.x, area.max.y } };
    for (int i = 0; i < 4; ++i)
        DebugLines::Show(object->ToWorld(corners[i]).Flat(), object->ToWorld(corners[(i + 1) % 4]).Flat(), color, 0);
}

void RectTransformRemainder::ResetColor()
{
    HOTFIX();
    color = { 1, 0, 0 };
}
