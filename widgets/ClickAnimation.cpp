/*
 * Shrinks its object while it is pressed. The listener's events lead to Press(), which shows the
 * new scale at once or, with isGradient, leaves it to Update() to move _lerpT between 0 and 1.
 */
#include "widgets/ClickAnimation.h"
#include "stage/HotFix.h"
#include "widgets/TempSound.h"
#include "widgets/UiEventListener.h"

COMPONENT(ClickAnimation, Component)

void ClickAnimation::Started()
{
    const Ref<UiEventListener> listener = UiEventListener::Get(object);
    listener->onDown.Add<&ClickAnimation::OnDown>(this);
    listener->onUp.Add<&ClickAnimation::OnUp>(this);
}

void ClickAnimation::OnDown()
{
    if (!isZoom || !IsActive())
        return;
    Press(true);
    if (isPlayDefaultClickAudio)
        playTempSound("GameClick");
}

void ClickAnimation::OnUp()
{
    if (isZoom && IsActive())
        Press(false);
}

void ClickAnimation::Press(bool isDown)
{
    _isDown = isDown;
    _isPlaying = isGradient;
    _lerpT = isDown ? 0 : 1;
    if (!isGradient)
        Show(isDown ? 1 : 0);
    if (isChangeObjActive && selectObj)
        selectObj->SetActive(isDown);
}

void ClickAnimation::Update()
{
    HOTFIX();
    if (!_isPlaying)
        return;
    // With a step of 1/60 this is 0.15: the seventh update reaches 1.05, which ends the way, and
    // Show() clamps it to 1.
    const float part = 0.15f * 60 * Clock::step;
    _lerpT += _isDown ? part : -part;
    Show(_lerpT);
    _isPlaying = _isDown ? _lerpT < 1 : _lerpT > 0;
}

// Hidden under the finger, it is as always when it comes back.
void ClickAnimation::Disabled()
{
    if (!_isDown && !_isPlaying)
        return;
    Press(false);
    // Press(false) would start a gradual way back, but Show(0) gets there at once.
    _isPlaying = false;
    Show(0);
}
