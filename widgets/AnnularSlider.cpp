#include "widgets/AnnularSlider.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include <numbers>

COMPONENT(AnnularSlider, Control)

static constexpr float fullFrom = 0.93f; // of the ring
// Degrees. A hand wavers and does not stop at once; but who scribbles goes through the middle, to and fro, or round and
// round.
static constexpr float longestJump = 60, longestBack = 20, longestOver = 90;
static constexpr float starts[] { -90, 0, 90, 180 }; // of each FillOrigin, in degrees against the clock
static constexpr float radians = std::numbers::pi_v<float> / 180;

void AnnularSlider::Created()
{
    // Its look under the finger is its own: the handle grows.
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&AnnularSlider::OnPress>(this);
    touch->onRelease.Add<&AnnularSlider::OnRelease>(this);
    touch->onDrag.Add<&AnnularSlider::OnDrag>(this);
}

void AnnularSlider::Enabled()
{
    Control::Enabled();
    UpdateValue(value, false);
    UpdateVisuals();
}

void AnnularSlider::Disabled()
{
    finger = -1;
    if (handleRect)
        handleRect->SetScale(1);
    Control::Disabled();
}

void AnnularSlider::Changed()
{
    Control::Changed();
    UpdateValue(value, true);
    UpdateVisuals();
}

void AnnularSlider::SetRandom(int ran)
{
    HOTFIX(ran);
    clockwise = ran == 1;
    UpdateVisuals();
}

void AnnularSlider::SetValue(float value)
{
    HOTFIX(value);
    UpdateValue(value, true);
}

// ---- The value, and how it is seen ----

float AnnularSlider::NormalizedValue() const
{
    HOTFIX();
    const float room = maxValue - minValue;
    if (std::abs(room) < 1e-6f * std::max(std::abs(minValue), std::abs(maxValue)) || room == 0)
        return 0;
    return std::clamp((value - minValue) / room, 0.f, 1.f);
}

void AnnularSlider::SetNormalizedValue(float part)
{
    HOTFIX(part);
    SetValue(Mix(minValue, maxValue, std::clamp(part, 0.f, 1.f)));
}

void AnnularSlider::UpdateValue(float wanted, bool sendCallback)
{
    wanted = std::max(minValue, std::min(wanted, maxValue));
    if (wholeNumbers)
        wanted = std::nearbyint(wanted);
    if (wanted == value)
        return;
    value = wanted;
    UpdateVisuals();
    if (sendCallback)
        onValueChanged(value);
}

void AnnularSlider::UpdateVisuals()
{
    const float angle = NormalizedValue() * maxAngle, start = starts[int(fillOrigin)];
    if (fillImage) {
        fillImage->SetFill(clockwise ? Fill::Clockwise : Fill::Counterclockwise, 90 - start);
        fillImage->SetFilled(angle / 360);
    }
    if (handleRect) {
        const float way = clockwise ? start - angle : start + angle;
        handleRect->SetLocalAt(Vec2 { std::cos(way * radians), std::sin(way * radians) } * radius);
        if (towardCenter)
            handleRect->SetAngles({ 0, 0, way });
    }
}

float AnnularSlider::GetAngleFromFillOrigin(Vec2 point) const
{
    const float way = std::atan2(point.y, point.x) / radians, start = starts[int(fillOrigin)];
    const float angle = clockwise ? start - way : way - start;
    return angle < 0 ? angle + 360 : angle > 360 ? angle - 360 : angle;
}

// ---- The finger ----

// A small finger beside it means it, too.
bool AnnularSlider::IsOnHandle(Vec2 at) const
{
    constexpr float beside = 20;
    return !handleRect || (handleRect->OnPlane(at)).Length() <= handleRect->Size().x / 2 + beside;
}

void AnnularSlider::OnPress(const TouchEvent& event)
{
    if (!IsEnabled() || finger >= 0)
        return;
    finger = event.finger;
    isTurning = IsOnHandle(event.at);
    lastAngle = furthest = NormalizedValue() * maxAngle;
    if (handleRect && isTurning)
        ScaleTo(handleRect, 1.1f, 0.08f);
    onBeginDragged();
}

void AnnularSlider::OnRelease(const TouchEvent& event)
{
    if (event.finger != finger)
        return;
    finger = -1;
    if (handleRect)
        ScaleTo(handleRect, 1, 0.22f).With(Ease::Pop);
    if (isTurning && fillImage && fillImage->Filled() >= fullFrom)
        onFull();
    onEndDragged();
}

void AnnularSlider::OnDrag(const TouchEvent& event)
{
    if (!IsEnabled() || event.finger != finger)
        return;
    onDragging();
    if (!fillImage || !isTurning)
        return;
    // From where it was last, so that a little to the left of the start is not nearly a whole turn.
    const float angle = GetAngleFromFillOrigin(fillImage->object->OnPlane(event.at));
    const float turned = lastAngle + std::remainder(angle - lastAngle, 360.f);
    if (std::abs(turned - lastAngle) > longestJump)
        return;
    lastAngle = turned;
    furthest = std::max(furthest, turned);
    isTurning = furthest - turned <= longestBack && turned <= maxAngle + longestOver;
    if (maxAngle > 0)
        SetNormalizedValue(isTurning ? std::min(turned, maxAngle) / maxAngle : 0);
}
