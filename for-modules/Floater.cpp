/*
 * Moves an object at an even speed to a target and then picks another, within a circle or a
 * rectangle. Enabled must take the origin before the first target, since the circle lies around
 * it, and Disabled goes back there. Origin, Target and the current place are all in the space
 * chosen.
 */
#include "for-modules/Floater.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include "stage/Random.h"

namespace Orix::EngineCoreModule::AI {
COMPONENT(Floater, Component)
COMPONENT(CircleFloater2D, Floater)
COMPONENT(RectFloater2D, Floater)

Vec3 Floater::Current() const { return space == Space::World ? object->WorldAt() : object->LocalAt(); }

void Floater::SetCurrent(Vec3 value)
{
    HOTFIX(value);
    if (space == Space::World)
        object->SetWorldAt(value);
    else
        object->SetLocalAt(value);
}

void Floater::SetCurrentToOrigin()
{
    HOTFIX();
    SetCurrent(Origin);
}

void Floater::SetOriginToCurrent()
{
    HOTFIX();
    Origin = Current();
}

void Floater::SetSpace(Space value)
{
    HOTFIX(value);
    if (value == space)
        return;
    // Both places are converted along with the space, or the same numbers would mean other spots.
    // Without a parent they stay as they are.
    space = value;
    const Ref<Object> parent = object->Parent();
    if (!parent)
        return;
    for (Vec3* place : { &Origin, &Target })
        *place = value == Space::Self ? parent->ToOwn(*place) : parent->ToWorld(*place);
}

void Floater::Enabled()
{
    SetOriginToCurrent();
    UpdateTarget();
}

void Floater::Update()
{
    if (!floating || speed <= 0 || !StateValid())
        return;
    if (ShouldUpdateTarget())
        UpdateTarget();
    OnFloat();
}

bool Floater::ShouldUpdateTarget() const
{
    constexpr float hit = 0.01f; // Far from the middle a place is not kept more exactly.
    return (Target - Current()).Length() < hit;
}

void Floater::OnFloat()
{
    HOTFIX();
    const Vec3 way = Target - Current();
    const float distance = way.Length(), step = speed * Clock::step;
    // The last step lands on the target instead of passing it, and a distance of 0 is never
    // divided by. Speed 60 and a step of 0.02 s allow 1.2.
    SetCurrent(distance > step ? Current() + way * (step / distance) : Target);
}

void Floater::Disabled() { SetCurrentToOrigin(); }

void CircleFloater2D::UpdateTarget()
{
    HOTFIX();
    const float angle = Random::Between(0.f, 6.2831853f);
    // With radius 10, a draw of 0.25 gives 5: half the radius holds a quarter of the area.
    const float distance = radius * std::sqrt(Random::Unit()); // evenly over the circle, not crowded in its middle
    Target = Origin + Vec3(std::cos(angle) * distance, std::sin(angle) * distance);
}

bool RectFloater2D::StateValid() const
{
    const float width = rect.right - rect.left, height = rect.top - rect.bottom;
    // One side may be zero, which leaves a drift along a line.
    return width >= 0 && height >= 0 && width + height > 0;
}

void RectFloater2D::UpdateTarget()
{
    HOTFIX();
    const float x = Random::Between(rect.left, rect.right);
    Target = { x, Random::Between(rect.bottom, rect.top), Target.z };
}
}
