#pragma once
#include "stage/Component.h"

enum class Space { World, Self }; // Self: relative to the parent
CHOICES(Space, World, Self)

namespace Orix::EngineCoreModule::AI {

// Lets a decoration drift idly around the place where it stands, and puts it back there when it is hidden.
class Floater : public Component {
public:
    FIELDS(floating, speed, space, Origin, Target)
    METHODS(Current, SetCurrent, SetCurrentToOrigin, SetOriginToCurrent, GetSpace, SetSpace, StateValid,
        ShouldUpdateTarget, UpdateTarget, OnFloat)

    bool floating = true;
    float speed = 0; // a second
    Vec3 Origin, Target;

    Vec3 Current() const;
    void SetCurrent(Vec3 value);
    void SetCurrentToOrigin();
    void SetOriginToCurrent();

    Space GetSpace() const { return space; }
    void SetSpace(Space value); // Origin and Target stay the same places on the screen.

    virtual bool StateValid() const { return true; }
    bool ShouldUpdateTarget() const; // It has arrived.
    virtual void UpdateTarget() = 0;
    void OnFloat(); // on towards the target, as far as it comes in this frame

    void Enabled() override;
    void Update() override;
    void Disabled() override;

private:
    Space space = Space::World;
};

class CircleFloater2D : public Floater {
public:
    FIELDS(radius)
    float radius = 0;

    bool StateValid() const override { return radius > 0; }
    void UpdateTarget() override;
};

class RectFloater2D : public Floater {
public:
    FIELDS(rect)
    Edges rect; // in the floater's space, not around its origin

    bool StateValid() const override;
    void UpdateTarget() override;
};

}
