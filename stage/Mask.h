#pragma once
#include "stage/Picture.h"

// What lies below its object is seen, and can be tapped, only where this picture covers; it is not seen itself. Without
// a sprite it is the object's rectangle, which costs least while it is not turned.
class Mask : public Picture {
public:
    Mask() { takesTaps = false; }

    bool IsPlain() const; // an upright rectangle
    bool Hides(Vec2 canvas) const override;
};
