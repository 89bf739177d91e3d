#include "utils/TransformExtension.h"
#include "stage/Script.h"

namespace Extensions::Transformation::TransformExtension {
static Vec3 With(Vec3 old, Maybe x, Maybe y, Maybe z)
{
    return { x.value_or(old.x), y.value_or(old.y), z.value_or(old.z) };
}

Ref<Object> DestroyChildren(Ref<Object> transform)
{
    while (transform->ChildCount())
        transform->ChildAt(transform->ChildCount() - 1).Destroy();
    return transform;
}

Ref<Object> SetPosition(Ref<Object> transform, Maybe x, Maybe y, Maybe z)
{
    transform->SetWorldAt(With(transform->WorldAt(), x, y, z));
    return transform;
}

Ref<Object> SetLocalPosition(Ref<Object> transform, Maybe x, Maybe y, Maybe z)
{
    transform->SetLocalAt(With(transform->LocalAt(), x, y, z));
    return transform;
}

Ref<Object> SetLocalScale(Ref<Object> transform, Maybe x, Maybe y, Maybe z)
{
    transform->SetScale(With(transform->Scale(), x, y, z));
    return transform;
}

Ref<Object> SetLossyScale(Ref<Object> transform, Maybe x, Maybe y, Maybe z)
{
    const Vec3 lossy = transform->WorldScale();
    const auto over = [](Maybe wanted, float lossy) { return wanted ? Maybe(*wanted / lossy) : Maybe(); };
    return SetLocalScale(transform, over(x, lossy.x), over(y, lossy.y), over(z, lossy.z));
}
}

CALLS(Extensions::Transformation::TransformExtension::DestroyChildren,
    Extensions::Transformation::TransformExtension::SetPosition,
    Extensions::Transformation::TransformExtension::SetLocalPosition,
    Extensions::Transformation::TransformExtension::SetLocalScale,
    Extensions::Transformation::TransformExtension::SetLossyScale)
