#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

// One unit everywhere: a point of the 1080 × 1920 design. The origin is the centre of the screen, y points up.

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return { x + o.x, y + o.y }; }
    constexpr Vec2 operator-(Vec2 o) const { return { x - o.x, y - o.y }; }
    constexpr Vec2 operator-() const { return { -x, -y }; }
    constexpr Vec2 operator*(Vec2 o) const { return { x * o.x, y * o.y }; }
    constexpr Vec2 operator/(Vec2 o) const { return { x / o.x, y / o.y }; }
    constexpr Vec2 operator*(float f) const { return { x * f, y * f }; }
    constexpr Vec2 operator/(float f) const { return { x / f, y / f }; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0)
        : x(x)
        , y(y)
        , z(z)
    {
    }
    constexpr Vec3(Vec2 v, float z = 0)
        : x(v.x)
        , y(v.y)
        , z(z)
    {
    }
    constexpr Vec2 Flat() const { return { x, y }; }
    constexpr Vec3 operator+(Vec3 o) const { return { x + o.x, y + o.y, z + o.z }; }
    constexpr Vec3 operator-(Vec3 o) const { return { x - o.x, y - o.y, z - o.z }; }
    constexpr Vec3 operator*(Vec3 o) const { return { x * o.x, y * o.y, z * o.z }; }
    constexpr Vec3 operator*(float f) const { return { x * f, y * f, z * f }; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec3&) const = default;
    float Length() const { return std::hypot(x, y, z); }
};

// Left, bottom, right and top of something: the fixed edges of a nine-part picture, the inner margin of a layout.
struct Edges {
    float left = 0, bottom = 0, right = 0, top = 0;
    constexpr bool operator==(const Edges&) const = default;
};

struct Rect {
    Vec2 min, max;

    constexpr Vec2 Size() const { return max - min; }
    constexpr float Width() const { return max.x - min.x; }
    constexpr float Height() const { return max.y - min.y; }
    constexpr Vec2 Centre() const { return (min + max) / 2; }
    constexpr Vec2 At(Vec2 part) const { return min + Size() * part; } // (0, 0) is the lower left corner
    constexpr bool Contains(Vec2 p) const { return p.x >= min.x && p.x < max.x && p.y >= min.y && p.y < max.y; }
    constexpr bool Overlaps(const Rect& o) const
    {
        return min.x < o.max.x && o.min.x < max.x && min.y < o.max.y && o.min.y < max.y;
    }
    constexpr bool operator==(const Rect&) const = default;
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color() = default;
    constexpr Color(float r, float g, float b, float a = 1)
        : r(r)
        , g(g)
        , b(b)
        , a(a)
    {
    }
    constexpr Color operator*(Color o) const { return { r * o.r, g * o.g, b * o.b, a * o.a }; }
    constexpr bool operator==(const Color&) const = default;
};

// Where the points of an object lie in the space of its parent, or in the world: turned, scaled and moved in three
// dimensions. The screen shows x and y.
struct Matrix {
    Vec3 x { 1, 0, 0 }, y { 0, 1, 0 }, z { 0, 0, 1 }, at;

    constexpr Vec3 Turn(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    constexpr Vec3 operator*(Vec3 p) const { return Turn(p) + at; }
    constexpr Vec2 operator*(Vec2 p) const { return { x.x * p.x + y.x * p.y + at.x, x.y * p.x + y.y * p.y + at.y }; }
    constexpr Matrix operator*(const Matrix& m) const { return { Turn(m.x), Turn(m.y), Turn(m.z), *this * m.at }; }

    Matrix Inverse() const;
};

// Turns by angles in degrees: about z first, then x, then y.
Matrix Turned(Vec3 angles);
// The angles that Turned() would need, each from 0 to 360.
Vec3 AnglesOf(const Matrix& turn);

template <class T> constexpr T Mix(T from, T to, float part) { return from + (to - from) * part; }
constexpr Color Mix(Color from, Color to, float part)
{
    return { Mix(from.r, to.r, part), Mix(from.g, to.g, part), Mix(from.b, to.b, part), Mix(from.a, to.a, part) };
}
