#pragma once
#include "utils/TransformExtension.h"

// Reads and writes the rectangle of an object, one value at a time, and tells whether rectangles meet.
//
// On an axis whose two anchors are equal an object has a position and a size; on one where they differ it is stretched
// and has two edges. Reading what an axis does not have throws; writing it changes nothing. Writers return the object.
namespace Extensions::Transformation::RectTransformExtension {
using namespace TransformExtension;

float GetPosX(Ref<Object> element);
float GetPosY(Ref<Object> element);
float GetPosZ(Ref<Object> element);
float GetLeft(Ref<Object> element);
float GetRight(Ref<Object> element);
float GetTop(Ref<Object> element);
float GetBottom(Ref<Object> element);
float GetWidth(Ref<Object> element);
float GetHeight(Ref<Object> element);
float GetLogicalWidth(Ref<Object> element); // whatever its anchors are
float GetLogicalHeight(Ref<Object> element);

Ref<Object> SetPosX(Ref<Object> element, float x);
Ref<Object> SetPosY(Ref<Object> element, float y);
Ref<Object> SetPosZ(Ref<Object> element, float z);
Ref<Object> SetLeft(Ref<Object> element, float left);
Ref<Object> SetRight(Ref<Object> element, float right);
Ref<Object> SetTop(Ref<Object> element, float top);
Ref<Object> SetBottom(Ref<Object> element, float bottom);
Ref<Object> SetWidth(Ref<Object> element, float width);
Ref<Object> SetHeight(Ref<Object> element, float height);
Ref<Object> SetLogicalWidth(Ref<Object> element, float width);
Ref<Object> SetLogicalHeight(Ref<Object> element, float height);

// A smart change leaves the element where it is on the screen, to the nearest whole point.
Ref<Object> SetPivot(Ref<Object> element, Maybe x, Maybe y, bool smart = true);
Ref<Object> SetAnchorMin(Ref<Object> element, Maybe x, Maybe y, bool smart = true);
Ref<Object> SetAnchorMax(Ref<Object> element, Maybe x, Maybe y, bool smart = true);

// The upright rectangle that it would fill in the world if it were not turned; NonScaled: nor scaled
Rect AdjustRect(Ref<Object> element);
Rect AdjustRectNonScaled(Ref<Object> element);
struct RectStatus {
    FIELDS(width, height, xMin, xMax, yMin, yMax)
    float width, height, xMin, xMax, yMin, yMax;
};
RectStatus AdjustRectStatus(Ref<Object> element);
RectStatus AdjustRectNonScaledStatus(Ref<Object> element);
Vec2 RandomInside(Rect rect);
Vec3 RandomInside(Ref<Object> element);

// In the world, and however they are turned. The lower left corner belongs to an element, the upper right one does not.
bool Contains(Ref<Object> element, Vec2 point);
bool Contains(Ref<Object> element, Vec3 point);
bool Contains(Ref<Object> element, Ref<Object> other);
bool Inside(Vec2 point, Ref<Object> element);
bool Inside(Vec3 point, Ref<Object> element);
bool Inside(Ref<Object> element, Ref<Object> other);
bool OverLaps(Ref<Object> element, Ref<Object> other); // touching counts

Vec3 GetRectReferenceCorner(Ref<Object> element); // the lower left one, in the parent's space
Ref<Object> Validate(Ref<Object> element);        // throws when it is absent or has no parent
}
