/*
 * Turns touches on an object into clicks, and gives its picture and scale the look of being
 * normal, pressed or switched off. Created makes the tween first and then hooks up the events of
 * Touch, as OnPress uses the tween unchecked. A press or release flips isPressed, redraws through
 * Show and starts a tween that feeds Squash step by step.
 */
#include "stage/Control.h"
#include "stage/Sound.h"
#include "stage/Tween.h"

COMPONENT(Control, Component)
COMPONENT(Button, Control)

void Control::Created()
{
    if (!face)
        face = object->Find<Picture>();
    motion = std::make_shared<Tween>();
    Squash({ 1, 1, 1 }); // It may be the copy of one that was held down.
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
        OnRelease();
    Show();
}

void Control::Disabled()
{
    // Cleared by hand, since OnRelease would start a new tween here instead of ending at rest at
    // once.
    isPressed = false;
    if (motion) // Not all take the common look under a finger: the ring slider has its own.
        motion->Stop();
    Squash({ 1, 1, 1 });
    Show();
}

// The face, and what lies on it, as the state wants them.
void Control::Show()
{
    if (!face)
        return;
    if (face->GetSprite() != shown)
        normal = face->GetSprite();
    if (face->color != shownColor)
        normalColor = face->color;
    const Sprite& other = !isEnabled ? off : isPressed ? pressed : normal;
    shown = other ? other : normal;
    shownColor = !isEnabled ? normalColor * offColor : isPressed ? normalColor * pressedColor : normalColor;
    face->SetSprite(shown);
    face->SetColor(shownColor);
    // What lies on the face moves only when the state flips, so repeated calls don't add up.
    // isSunk is one of the FIELDS and isPressed is not.
    if (isSunk == isPressed)
        return;
    isSunk = isPressed;
    for (const Ref<Object>& child : object->Children())
        child->SetAt(child->At() + Vec2 { 0, isSunk ? -sinks : sinks });
}

void Control::Squash(Vec3 by)
{
    squashed = by;
    Object& what = springy ? *springy : *object;
    // With a normal scale of 2, a squash of 0.94 shows 1.88. Found at 1.88 next time, 2 stays
    // normal; found at 3, someone else set it and 3 becomes normal.
    if (what.Scale() != shownScale)
        normalScale = what.Scale();
    shownScale = { normalScale.x * by.x, normalScale.y * by.y, normalScale.z * by.z };
    what.SetScale(shownScale);
}

void Control::OnPress()
{
    if (!isEnabled || !IsActive() || isPressed)
        return;
    isPressed = true;
    Show();
    motion->Stop();
    *motion = Animate(this, squashed, Vec3 { 1.03f, 0.94f, 1 }, 0.08f, [this](Vec3 by) { Squash(by); }).InRealTime();
}

void Control::OnRelease()
{
    if (!isPressed)
        return;
    isPressed = false;
    Show();
    motion->Stop();
    const Vec3 stretched { 0.98f, 1.04f, 1 };
    const auto squash = [this](Vec3 by) { Squash(by); };
    *motion = Sequence(Animate(this, squashed, stretched, 0.08f, squash),
        Animate(this, stretched, Vec3 { 1, 1, 1 }, 0.14f, squash).With(Ease::Pop))
                  .InRealTime();
}

void Control::OnClick()
{
    if (!isEnabled || !IsActive())
        return;
    if (!sound.empty())
        PlaySound(sound);
    Click();
}
