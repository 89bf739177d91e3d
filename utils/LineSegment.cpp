/*
 * Keeps two distinct end points and finds crossings by solving a + ab * t = c + cd * u with cross
 * products.
 */
#include "utils/LineSegment.h"
#include <stdexcept>

namespace Extensions::Transformation {
static bool IsSame(Vec2 a, Vec2 b) { return (a - b).Length() < 0.00001f; }

LineSegment::LineSegment(Vec2 a, Vec2 b)
    : A(a)
    , B(b)
{
    if (IsSame(a, b))
        throw std::invalid_argument("不支持两个端点重合的线段。");
}

std::optional<Vec2> LineSegment::Intersection(const LineSegment& other) const
{
    return Intersection(A, B, other.A, other.B);
}

std::optional<Vec2> LineSegment::Intersection(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
{
    const auto cross = [](Vec2 v, Vec2 w) { return v.x * w.y - v.y * w.x; };
    const Vec2 ab = b - a, cd = d - c, ac = c - a;
    const float denominator = cross(ab, cd);
    const float t = cross(ac, cd) / denominator, u = cross(ac, ab) / denominator;
    // Parallel lines and single points give a denominator of 0. The negated test also turns away
    // NaN.
    if (denominator == 0 || !(t >= 0 && t <= 1 && u >= 0 && u <= 1))
        return {};
    return a + ab * t;
}

// Direction counts: AB does not equal BA.
bool LineSegment::operator==(const LineSegment& other) const { return IsSame(A, other.A) && IsSame(B, other.B); }
}
