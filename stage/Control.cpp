#include "stage/Control.h"
#include "stage/Sound.h"
#include "stage/Tween.h"

COMPONENT(Control, Component)
COMPONENT(Button, Control)

void Control::Created()
{
    if (!face)
        face = object->Find<Picture>();
    if (face) {
        normal = face->GetSprite();
        normalColor = face->color;
    }
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&Control::OnPress>(this);
    touch->onRelease.Add<&Control::OnRelease>(this);
    touch->onClick.Add<&Control::OnClick>(this);
}

void Control::SetEnabled(bool enabled)
{
    isEnabled = enabled;
    Changed();
}

void Control::Changed()
{
    if (!isEnabled)
        isPressed = false;
    Show();
}

void Control::Disabled()
{
    if (!isPressed)
        return;
    isPressed = false;
    Show();
}

// The face, and what lies on it, as the state wants them.
void Control::Show()
{
    if (!face)
        return;
    const Sprite& other = !isEnabled ? off : isPressed ? pressed : normal;
    face->SetSprite(other ? other : normal);
    face->SetColor(!isEnabled ? normalColor * offColor : isPressed ? normalColor * pressedColor : normalColor);
    if (isSunk == isPressed)
        return;
    isSunk = isPressed;
    for (const Ref<Object>& child : object->Children())
        child->SetAt(child->At() + Vec2 { 0, isSunk ? -sinks : sinks });
}

void Control::OnPress()
{
    if (!isEnabled)
        return;
    isPressed = true;
    Show();
    ScaleTo(this, Vec3 { 1.03f, 0.94f, 1 }, 0.08f).InRealTime();
}

void Control::OnRelease()
{
    if (!isPressed)
        return;
    isPressed = false;
    Show();
    Sequence(ScaleTo(this, Vec3 { 0.98f, 1.04f, 1 }, 0.08f), ScaleTo(this, 1, 0.14f).With(Ease::Pop)).InRealTime();
}

void Control::OnClick()
{
    if (!isEnabled)
        return;
    if (!sound.empty())
        PlaySound(sound);
    Click();
}
