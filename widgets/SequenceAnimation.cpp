/*
 * Plays a list of sprites on a picture by counting game time. Play() sets hasBegun, and
 * AfterUpdate() does nothing without it, so Continue() and PlayReverse() take effect only after a
 * Play(). When the delay is over and a frame's time has gathered in mDelta, Tick() shows the
 * sprite at mCurFrame and moves on, or handles the end.
 */
#include "widgets/SequenceAnimation.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

COMPONENT(SequenceAnimation, Component)

void SequenceAnimation::Enabled()
{
    mCurFrame = Foward ? 0 : FrameCount() - 1;
    if (AutoPlay)
        Play(true);
}

void SequenceAnimation::Disabled()
{
    IsPlaying = hasBegun = false;
    left = 0;
}

void SequenceAnimation::Play(bool isReset)
{
    HOTFIX(isReset);
    mCurFrame = 0;
    IsPlaying = Foward = true;
    left = 0;
    if (hasBegun && !isReset)
        return;
    hasBegun = true;
    mDelta = 0;
    beginsAt = Clock::real + delayTime;
}

void SequenceAnimation::Play(float duration, bool isReset)
{
    HOTFIX(duration, isReset);
    Play(isReset);
    // Set after Play(), which puts left back to 0.
    left = std::max(duration, 0.f);
}

void SequenceAnimation::PlayReverse()
{
    HOTFIX();
    IsPlaying = true;
    Foward = false;
}

void SequenceAnimation::Pause()
{
    HOTFIX();
    IsPlaying = false;
}

void SequenceAnimation::Continue()
{
    HOTFIX();
    IsPlaying = true;
}

void SequenceAnimation::Stop()
{
    HOTFIX();
    mCurFrame = 0;
    SetSprite(0);
    IsPlaying = false;
}

void SequenceAnimation::Rewind()
{
    HOTFIX();
    SetSprite(0);
    Play(false);
}

void SequenceAnimation::AddActionAtFrame(int frame, Thing* owner, std::function<void()> action)
{
    HOTFIX(frame, owner, action);
    if (!diu[frame].IsEmpty())
        throw std::logic_error("this frame has an action already");
    diu[frame].Add(owner, std::move(action));
}

void SequenceAnimation::SetSprite(int index)
{
    HOTFIX(index);
    const Ref<Picture> image = ImageSource ? ImageSource : Find<Picture>();
    if (!image)
        return;
    if (index >= 0 && index < FrameCount())
        image->SetSprite(SpriteFrames[index]);
    if (isSetNativeSize && image->GetSprite())
        image->TakeOwnSize();
}

void SequenceAnimation::AfterUpdate()
{
    HOTFIX();
    if (!hasBegun)
        return;
    // This is counted before IsPlaying is asked, so the duration also runs during the delay and a
    // pause.
    if (left > 0 && (left -= Clock::step) <= 0)
        return Stop();
    if (!IsPlaying || Clock::real < beginsAt)
        return;
    mDelta += Clock::step;
    if (mDelta < 1 / FPS - 1e-4f) // Frame times are sums of floats.
        return;
    // The surplus is dropped, so a slow frame moves on by one sprite at most.
    mDelta = 0;
    Tick();
}

void SequenceAnimation::Tick()
{
    const int count = FrameCount();
    if (mCurFrame >= 0 && mCurFrame < count) {
        const int shown = mCurFrame;
        // It moves on before the action runs, so that a Play() or Stop() in the action keeps the
        // frame it sets.
        mCurFrame += Foward ? 1 : -1;
        SetSprite(shown);
        if (const auto action = diu.find(shown); action != diu.end())
            action->second();
        return;
    }
    if (Loop) { // One more tick on the last sprite
        if (PingPong)
            Foward = !Foward;
        // With three sprites PingPong shows 0, 1, 2, 2, 1, 0, 0, 1.
        mCurFrame = Foward ? 0 : count - 1;
        return;
    }
    const bool isEnd = mCurFrame >= count;
    IsPlaying = false;
    hasBegun = left > 0; // Then the first one comes back.
    if (isAutoDisable)
        object->SetActive(false);
    // The event is emptied before the call, so what a listener adds there waits for the next end.
    if (isEnd)
        std::exchange(onPlayEndCall, {})();
}
