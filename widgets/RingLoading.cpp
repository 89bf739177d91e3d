#include "widgets/RingLoading.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

COMPONENT(RingLoading, Component)

void RingLoading::Enabled() { loadingIcon->SetFilled(0); }

// The arc is mirrored where it stands, so that it shrinks from the end at which it began to grow.
void RingLoading::Turn(float y, float z)
{
    const Vec3 angles = loadingIcon->object->Angles();
    loadingIcon->object->SetAngles({ 0, angles.y + y, std::fmod(z - angles.z, 360.f) });
    increaseStatu = !increaseStatu;
}

void RingLoading::Update()
{
    HOTFIX();
    object->SetAngle(std::fmod(object->Angles().z - 90 * Clock::step, 360.f));
    const float filled = loadingIcon->Filled() + (increaseStatu ? Clock::step : -Clock::step);
    loadingIcon->SetFilled(std::clamp(filled, 0.f, maxFillAmount));
    if (increaseStatu && filled >= maxFillAmount)
        Turn(180, 360 + 360 * maxFillAmount);
    else if (!increaseStatu && filled <= 0)
        Turn(-180, 360);
}
