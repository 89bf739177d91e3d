#include "utils/RectTransformExtension.h"
#include "stage/Random.h"
#include "stage/Script.h"
#include "utils/LineSegment.h"
#include <stdexcept>

namespace Extensions::Transformation::RectTransformExtension {
namespace {
using Axis = float Vec2::*;
constexpr Axis X = &Vec2::x, Y = &Vec2::y;

bool IsFixed(Ref<Object> element, Axis axis) { return element->AnchorMin().*axis == element->AnchorMax().*axis; }

float Read(bool hasIt, float value)
{
    if (!hasIt)
        throw std::logic_error("这个矩形变换不满足获取这个值的条件。");
    return value;
}

Vec2 With(Vec2 old, Axis axis, float value)
{
    old.*axis = value;
    return old;
}
Vec2 With(Vec2 old, Maybe x, Maybe y) { return { x.value_or(old.x), y.value_or(old.y) }; }

Ref<Object> SetPos(Ref<Object> element, Axis axis, float value)
{
    if (IsFixed(element, axis))
        element->SetAt(With(element->At(), axis, value));
    return element;
}

Ref<Object> SetSize(Ref<Object> element, Axis axis, float value)
{
    if (IsFixed(element, axis))
        element->SetSize(With(element->Size(), axis, value));
    return element;
}

Ref<Object> SetEdgeMin(Ref<Object> element, Axis axis, float value)
{
    if (!IsFixed(element, axis))
        element->SetEdges(With(element->EdgeMin(), axis, value), element->EdgeMax());
    return element;
}

Ref<Object> SetEdgeMax(Ref<Object> element, Axis axis, float value)
{
    if (!IsFixed(element, axis))
        element->SetEdges(element->EdgeMin(), With(element->EdgeMax(), axis, value));
    return element;
}

Ref<Object> SetLogicalSize(Ref<Object> element, Axis axis, float value)
{
    const float stretched =
        (element->AnchorMax() - element->AnchorMin()).*axis * element->Parent()->Area().Size().*axis;
    element->SetSize(With(element->Size(), axis, value - stretched));
    return element;
}

// How far an anchor moves, in whole points; halves go to the even one.
Vec2 Snapped(Ref<Object> element, Vec2 anchorMove)
{
    const Vec2 move = anchorMove * element->Parent()->Area().Size();
    return { std::nearbyint(move.x), std::nearbyint(move.y) };
}

Rect Around(Ref<Object> element, Vec2 size)
{
    const Vec2 min = element->WorldAt().Flat() - size * element->Pivot();
    return { min, min + size };
}

RectStatus StatusOf(Rect rect)
{
    return { rect.Width(), rect.Height(), rect.min.x, rect.max.x, rect.min.y, rect.max.y };
}

using Corners = std::array<Vec3, 4>;

// Which of some points of the world lie in an element
struct Inner {
    explicit Inner(Ref<Object> element)
        : toOwn(element->World().Inverse())
        , area(element->Area())
    {
    }
    bool operator()(Vec3 point) const { return area.Contains((toOwn * Vec3(point.Flat())).Flat()); }

    Matrix toOwn;
    Rect area;
};

bool DoEdgesCross(const Corners& a, const Corners& b)
{
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j)
            if (LineSegment::Intersection(a[i].Flat(), a[(i + 1) % 4].Flat(), b[j].Flat(), b[(j + 1) % 4].Flat()))
                return true;
    return false;
}
}

float GetPosX(Ref<Object> element) { return Read(IsFixed(element, X), element->At().x); }
float GetPosY(Ref<Object> element) { return Read(IsFixed(element, Y), element->At().y); }
float GetPosZ(Ref<Object> element) { return element->LocalAt().z; }
float GetLeft(Ref<Object> element) { return Read(!IsFixed(element, X), element->EdgeMin().x); }
float GetBottom(Ref<Object> element) { return Read(!IsFixed(element, Y), element->EdgeMin().y); }
float GetRight(Ref<Object> element) { return Read(!IsFixed(element, X), -element->EdgeMax().x); }
float GetTop(Ref<Object> element) { return Read(!IsFixed(element, Y), -element->EdgeMax().y); }
float GetWidth(Ref<Object> element) { return Read(IsFixed(element, X), element->Size().x); }
float GetHeight(Ref<Object> element) { return Read(IsFixed(element, Y), element->Size().y); }
float GetLogicalWidth(Ref<Object> element) { return element->Area().Width(); }
float GetLogicalHeight(Ref<Object> element) { return element->Area().Height(); }

Ref<Object> SetPosX(Ref<Object> element, float x) { return SetPos(element, X, x); }
Ref<Object> SetPosY(Ref<Object> element, float y) { return SetPos(element, Y, y); }
Ref<Object> SetPosZ(Ref<Object> element, float z) { return SetLocalPosition(element, {}, {}, z); }
Ref<Object> SetLeft(Ref<Object> element, float left) { return SetEdgeMin(element, X, left); }
Ref<Object> SetBottom(Ref<Object> element, float bottom) { return SetEdgeMin(element, Y, bottom); }
Ref<Object> SetRight(Ref<Object> element, float right) { return SetEdgeMax(element, X, -right); }
Ref<Object> SetTop(Ref<Object> element, float top) { return SetEdgeMax(element, Y, -top); }
Ref<Object> SetWidth(Ref<Object> element, float width) { return SetSize(element, X, width); }
Ref<Object> SetHeight(Ref<Object> element, float height) { return SetSize(element, Y, height); }
Ref<Object> SetLogicalWidth(Ref<Object> element, float width) { return SetLogicalSize(element, X, width); }
Ref<Object> SetLogicalHeight(Ref<Object> element, float height) { return SetLogicalSize(element, Y, height); }

Ref<Object> SetPivot(Ref<Object> element, Maybe x, Maybe y, bool smart)
{
    const Vec3 before = smart ? GetRectReferenceCorner(element) : Vec3();
    element->SetPivot(With(element->Pivot(), x, y));
    if (smart)
        element->SetLocalAt(element->LocalAt() + before - GetRectReferenceCorner(element));
    return element;
}

Ref<Object> SetAnchorMin(Ref<Object> element, Maybe x, Maybe y, bool smart)
{
    const Vec2 old = element->AnchorMin(), anchor = With(old, x, y);
    const Vec2 move = smart ? Snapped(element, anchor - old) : Vec2();
    element->SetAnchors(anchor, element->AnchorMax());
    element->SetAt(element->At() - (Vec2 { 1, 1 } - element->Pivot()) * move);
    element->SetSize(element->Size() + move);
    return element;
}

Ref<Object> SetAnchorMax(Ref<Object> element, Maybe x, Maybe y, bool smart)
{
    const Vec2 old = element->AnchorMax(), anchor = With(old, x, y);
    const Vec2 move = smart ? Snapped(element, anchor - old) : Vec2();
    element->SetAnchors(element->AnchorMin(), anchor);
    element->SetAt(element->At() - element->Pivot() * move);
    element->SetSize(element->Size() - move);
    return element;
}

Rect AdjustRect(Ref<Object> element) { return Around(element, element->Area().Size() * element->WorldScale().Flat()); }
Rect AdjustRectNonScaled(Ref<Object> element) { return Around(element, element->Area().Size()); }
RectStatus AdjustRectStatus(Ref<Object> element) { return StatusOf(AdjustRect(element)); }
RectStatus AdjustRectNonScaledStatus(Ref<Object> element) { return StatusOf(AdjustRectNonScaled(element)); }

Vec2 RandomInside(Rect rect)
{
    const float x = Random::Between(rect.min.x, rect.max.x); // In this order, so that a seed gives the same point
    return { x, Random::Between(rect.min.y, rect.max.y) };
}
Vec3 RandomInside(Ref<Object> element) { return { RandomInside(AdjustRect(element)), element->WorldAt().z }; }

bool Contains(Ref<Object> element, Vec2 point) { return Inner(element)(point); }
bool Contains(Ref<Object> element, Vec3 point) { return Inner(element)(point); }
bool Contains(Ref<Object> element, Ref<Object> other) { return std::ranges::all_of(other->Corners(), Inner(element)); }
bool Inside(Vec2 point, Ref<Object> element) { return Contains(element, point); }
bool Inside(Vec3 point, Ref<Object> element) { return Contains(element, point); }
bool Inside(Ref<Object> element, Ref<Object> other) { return Contains(other, element); }

bool OverLaps(Ref<Object> element, Ref<Object> other)
{
    const Corners corners = element->Corners(), others = other->Corners();
    return std::ranges::any_of(corners, Inner(other)) || std::ranges::any_of(others, Inner(element))
        || DoEdgesCross(corners, others);
}

Vec3 GetRectReferenceCorner(Ref<Object> element) { return element->Parent()->ToOwn(element->Corners()[0]); }

Ref<Object> Validate(Ref<Object> element)
{
    if (!element)
        throw std::logic_error("这个矩形变换的引用为空！");
    if (!element->Parent())
        throw std::logic_error("这个矩形变换没有父变换！");
    return element;
}
}

CALLS(Extensions::Transformation::RectTransformExtension::DestroyChildren,
    Extensions::Transformation::RectTransformExtension::SetPosition,
    Extensions::Transformation::RectTransformExtension::SetLocalPosition,
    Extensions::Transformation::RectTransformExtension::SetLocalScale,
    Extensions::Transformation::RectTransformExtension::SetLossyScale,
    Extensions::Transformation::RectTransformExtension::GetPosX,
    Extensions::Transformation::RectTransformExtension::GetPosY,
    Extensions::Transformation::RectTransformExtension::GetPosZ,
    Extensions::Transformation::RectTransformExtension::GetLeft,
    Extensions::Transformation::RectTransformExtension::GetRight,
    Extensions::Transformation::RectTransformExtension::GetTop,
    Extensions::Transformation::RectTransformExtension::GetBottom,
    Extensions::Transformation::RectTransformExtension::GetWidth,
    Extensions::Transformation::RectTransformExtension::GetHeight,
    Extensions::Transformation::RectTransformExtension::GetLogicalWidth,
    Extensions::Transformation::RectTransformExtension::GetLogicalHeight,
    Extensions::Transformation::RectTransformExtension::SetPosX,
    Extensions::Transformation::RectTransformExtension::SetPosY,
    Extensions::Transformation::RectTransformExtension::SetPosZ,
    Extensions::Transformation::RectTransformExtension::SetLeft,
    Extensions::Transformation::RectTransformExtension::SetRight,
    Extensions::Transformation::RectTransformExtension::SetTop,
    Extensions::Transformation::RectTransformExtension::SetBottom,
    Extensions::Transformation::RectTransformExtension::SetWidth,
    Extensions::Transformation::RectTransformExtension::SetHeight,
    Extensions::Transformation::RectTransformExtension::SetLogicalWidth,
    Extensions::Transformation::RectTransformExtension::SetLogicalHeight,
    Extensions::Transformation::RectTransformExtension::SetPivot,
    Extensions::Transformation::RectTransformExtension::SetAnchorMin,
    Extensions::Transformation::RectTransformExtension::SetAnchorMax,
    Extensions::Transformation::RectTransformExtension::AdjustRect,
    Extensions::Transformation::RectTransformExtension::AdjustRectNonScaled,
    Extensions::Transformation::RectTransformExtension::AdjustRectStatus,
    Extensions::Transformation::RectTransformExtension::AdjustRectNonScaledStatus,
    Extensions::Transformation::RectTransformExtension::OverLaps,
    Extensions::Transformation::RectTransformExtension::GetRectReferenceCorner,
    Extensions::Transformation::RectTransformExtension::Validate)
