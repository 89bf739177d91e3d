/*
 * Shows for four points on a circle the angle each has, once by a chosen origin and once by adding
 * and subtracting turns. Started connects the controls and fills in both sets; later each control
 * recomputes only its own set. Both go through ShowPair, which stores the angles and writes the
 * labels together. Changing a direction mirrors the order of the points before the set is shown
 * again.
 */
#include "for-modules/AngleCalculator.h"
#include <fmt/format.h>

COMPONENT(AngleCalculator, Component)

static void ShowPair(float angle, bool isClockwise, float& first, float& second, Ref<Label> text0, Ref<Label> text1)
{
    const bool isBoth = angle == 0 || angle == 360;
    // At the starting point clockwise gives 360 and 0, otherwise 0 and 360. Elsewhere both are the
    // angle. Comparing floats exactly works since multiples of 90 have no rounding.
    first = isBoth ? (isClockwise ? 360.f : 0.f) : angle;
    second = isBoth ? 360 - first : angle;
    text0->SetText(fmt::format("{}", first));
    text1->SetText(fmt::format("{}", second));
}

void AngleCalculator::Started()
{
    for (const Ref<Toggle>& origin : origins)
        origin->onChange.Add(this, [this](bool isOn) {
            if (isOn)
                ShowStandard();
        });
    const auto turn = [this](Ref<Toggle> clockwise, Ref<Label> text, Order& order, void (AngleCalculator::*show)()) {
        clockwise->onChange.Add(this, [this, text, &order, show](bool isClockwise) {
            text->SetText(isClockwise ? "Clockwise" : "Anticlockwise");
            for (int& place : order)
                place = (PointCount - place) % PointCount;
            (this->*show)();
        });
    };
    turn(standardClockwise, standardWay, PointOrderStandard, &AngleCalculator::ShowStandard);
    turn(operationClockwise, operationWay, PointOrderOperation, &AngleCalculator::Reset);
    const std::pair<Ref<Button>, int> offsets[] { { add90, 90 }, { add180, 180 }, { subtract90, -90 },
        { subtract180, -180 } };
    for (const auto& [button, offset] : offsets)
        button->onClick.Add(this, [this, offset = offset] { Add(offset); });
    reset->onClick.Add<&AngleCalculator::Reset>(this);
    origins.at(0)->Set(true);
    ShowStandard();
    Reset();
}

void AngleCalculator::ShowStandard()
{
    const auto origin = std::ranges::find_if(origins, [](const Ref<Toggle>& toggle) { return toggle->IsSet(); });
    for (int i = 0; i < PointCount; ++i) {
        // With origin 1, place 0 is (0 - 1 + 4) % 4 = 3 steps on, so 270 degrees. Adding
        // PointCount keeps the remainder from being negative.
        const int steps = (i - int(origin - origins.begin()) + PointCount) % PointCount;
        KeyPoint& point = keyPoints.at(PointOrderStandard[i]);
        ShowPair(float(steps) * 90, standardClockwise->IsSet(), point._angleS0, point._angleS1, point._textS0,
            point._textS1);
    }
}

void AngleCalculator::ShowOperation(KeyPoint& point, float angle)
{
    ShowPair(angle, operationClockwise->IsSet(), point._angleO0, point._angleO1, point._textO0, point._textO1);
}

void AngleCalculator::Reset()
{
    for (size_t i = 0; i < PointCount; ++i)
        ShowOperation(keyPoints.at(i), float(PointOrderOperation[i]) * 90);
    debugText->SetText("");
}

void AngleCalculator::Add(int offset)
{
    for (KeyPoint& point : keyPoints) {
        const float angle = point._angleO0 + float(offset);
        // One correction is enough, as angles stay within 0 to 360 and offsets within 180: 360 +
        // 90 becomes 90, and 0 - 90 becomes 270. Exactly 360 is kept for ShowPair.
        ShowOperation(point, angle < 0 ? angle + 360 : angle > 360 ? angle - 360 : angle);
    }
    debugText->SetText(debugText->Text() + fmt::format("{:+}", offset));
}
