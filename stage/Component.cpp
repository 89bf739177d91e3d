/*
 * Takes a component through its life: created once, enabled and disabled as it is shown or
 * switched, then destroyed. Each flag is set before its callback runs, so a callback that calls
 * back in here finds the new state and nothing is told twice. Guarded() logs what a callback
 * throws, and the steps after it still run.
 */
#include "stage/Log.h"
#include "stage/Scene.h"

COMPONENT(Component, Component)

template <class F> static void Guarded(const Thing* where, F&& call)
{
    try {
        call();
    } catch (...) {
        LogCaught(where);
    }
}

void Component::SetOn(bool on)
{
    if (isOn == on)
        return;
    isOn = on;
    if (IsGone())
        return;
    Scene::isRearranged = true;
    // While the object is hidden just the flag changes; Enable() reads it when the object is
    // shown.
    if (on && object->IsShown())
        Enable();
    else if (!on)
        Disable();
}

// Its object is shown now: tells it what it has not heard yet.
void Component::Enable()
{
    if (!isCreated) {
        isCreated = true;
        Guarded(this, [&] { Created(); });
    }
    if (!isOn || isEnabled || IsGone() || !object->IsShown()) // Created() may have changed any of these.
        return;
    isEnabled = true;
    if (!isStarted)
        Scene::starts.push_back(this);
    if (!isListed)
        Scene::List(this);
    Guarded(this, [&] { Enabled(); });
}

void Component::Disable()
{
    if (!isEnabled)
        return;
    isEnabled = false;
    Guarded(this, [&] { Disabled(); });
}

void Component::Leave()
{
    if (isDestroyed)
        return;
    isDestroyed = true;
    Disable();
    Forget();
    // Handed to the scene instead of deleted here, since one of its own callbacks may be running.
    Scene::goneComponents.push_back(this);
}

void Component::Destroy()
{
    if (isDestroyed)
        return;
    Leave();
    std::erase(object->components, this);
    Scene::isRearranged = true;
}

Routine Component::Wait(float seconds, bool isReal, std::function<void()> deed)
{
    if (isReal)
        WAIT(RealSeconds(seconds));
    else
        WAIT(Seconds(seconds));
    deed();
}

RoutineRef Component::After(float seconds, std::function<void()> deed)
{
    return Start(Wait(seconds, false, std::move(deed)));
}

RoutineRef Component::AfterReal(float seconds, std::function<void()> deed)
{
    return Start(Wait(seconds, true, std::move(deed)));
}
