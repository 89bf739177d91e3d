#pragma once
#include "stage/Object.h"
#include <optional>

// One coordinate at a time; what is not given stays as it is. Each returns the object, so that calls can be chained.
namespace Extensions::Transformation::TransformExtension {
using Maybe = std::optional<float>;

Ref<Object> DestroyChildren(Ref<Object> transform);
Ref<Object> SetPosition(Ref<Object> transform, Maybe x, Maybe y = {}, Maybe z = {}); // in the world
Ref<Object> SetLocalPosition(Ref<Object> transform, Maybe x, Maybe y = {}, Maybe z = {});
Ref<Object> SetLocalScale(Ref<Object> transform, Maybe x, Maybe y = {}, Maybe z = {});
Ref<Object> SetLossyScale(Ref<Object> transform, Maybe x, Maybe y = {}, Maybe z = {}); // as it comes out in the world
}
