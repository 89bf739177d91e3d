#include "stage/Slider.h"

COMPONENT(Slider, Control)

void Slider::Created()
{
    springy = handle;
    Control::Created();
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add(this, [this](const TouchEvent& event) {
        if (!IsEnabled() || isHeld)
            return;
        isHeld = true;
        const bool isOnHandle = handle && handle->Area().Contains(handle->OnPlane(event.at));
        grip = isOnHandle ? handle->LocalAt().x - object->OnPlane(event.at).x : 0;
        onPress();
        OnTouch(event);
    });
    touch->onDrag.Add<&Slider::OnTouch>(this);
    touch->onRelease.Add<&Slider::LetGo>(this);
    Changed();
}

void Slider::Disabled()
{
    Control::Disabled();
    LetGo();
}

void Slider::SetValue(float to)
{
    if (value == to)
        return;
    value = to;
    Changed();
}

void Slider::SetMost(float to)
{
    if (most == to)
        return;
    most = to;
    Changed();
}

void Slider::Changed()
{
    Control::Changed();
    if (!IsEnabled())
        LetGo();
    value = std::clamp(value, least, std::max(least, most));
    const float part = most > least ? (value - least) / (most - least) : 0;
    if (handle)
        handle->SetAnchors({ part, 0.5f }, { part, 0.5f });
    if (fill)
        fill->SetAnchors({ 0, 0 }, { part, 1 });
    if (std::exchange(told, value) != value)
        onChange(value);
}

void Slider::OnTouch(const TouchEvent& event)
{
    if (!isHeld)
        return;
    const float way = object->OnPlane(event.at).x + grip - object->Area().min.x;
    SetValue(Mix(least, most, std::clamp(way / object->Area().Width(), 0.f, 1.f)));
}

void Slider::LetGo()
{
    if (std::exchange(isHeld, false))
        onRelease();
}
