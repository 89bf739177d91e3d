#pragma once
#include "stage/Picture.h"

// What lies below its object is seen, and can be tapped, only where this picture covers; it is not seen itself. Without
// a sprite it is the object's rectangle, which costs least while it is not turned.
class Mask : public Picture {
public:
    Mask() { takesTaps = false; }

    bool IsPlain() const; // an upright rectangle

    // Whether all masks above the object let a point of the canvas through.
    static bool Shows(const Object& object, Vec2 canvas);
};
