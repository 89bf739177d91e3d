#include "stage/Mask.h"
#include "stage/Object.h"

COMPONENT(Mask, Picture)

bool Mask::IsPlain() const
{
    const Matrix& world = object->World();
    return !GetSprite() && !Rounding() && world.x.y == 0 && world.y.x == 0;
}

bool Mask::Hides(Vec2 canvas) const { return !Covers(object->OnPlane(canvas)); }
