#include "stage/Mask.h"
#include "stage/Object.h"

COMPONENT(Mask, Picture)

bool Mask::IsPlain() const
{
    const Matrix& world = object->World();
    return !GetSprite() && !Rounding() && world.x.y == 0 && world.y.x == 0;
}

bool Mask::Shows(const Object& object, Vec2 canvas)
{
    for (const Object* above = object.Parent().Get(); above; above = above->Parent().Get())
        for (const Ref<Mask>& mask : above->FindAll<Mask>())
            if (mask->IsActive() && !mask->Covers(above->OnPlane(canvas)))
                return false;
    return true;
}
