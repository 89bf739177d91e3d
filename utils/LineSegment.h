#pragma once
#include "stage/Geometry.h"
#include <optional>

namespace Extensions::Transformation {

struct LineSegment {
    LineSegment(Vec2 a, Vec2 b); // throws when they are the same point

    Vec2 A, B;

    // Where they cross. Touching with an end counts, lying on each other does not.
    std::optional<Vec2> Intersection(const LineSegment& other) const;
    static std::optional<Vec2> Intersection(Vec2 a, Vec2 b, Vec2 c, Vec2 d); // of ab and cd, which may be points

    bool operator&(const LineSegment& other) const { return Intersection(other).has_value(); }
    bool operator==(const LineSegment& other) const;
};

}
