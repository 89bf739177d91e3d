/*
 * Inverts transforms and converts between angles and axes. Turned and AnglesOf rely on the same
 * order of turns, so one cannot change without the other.
 */
#include "stage/Geometry.h"
#include <numbers>

static constexpr float degree = std::numbers::pi_v<float> / 180;

Matrix Matrix::Inverse() const
{
    const auto cross = [](Vec3 a, Vec3 b) -> Vec3 {
        return { a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x };
    };
    const Vec3 yz = cross(y, z), zx = cross(z, x), xy = cross(x, y);
    // The determinant. Scaled by 2 in all directions it is 8, yz.x is 4, and the inverse gets 0.5.
    const float volume = x.x * yz.x + x.y * yz.y + x.z * yz.z;
    const float f = volume == 0 ? 0 : 1 / volume; // Something scaled to nothing has all of its points at its pivot.
    Matrix m { { yz.x * f, zx.x * f, xy.x * f }, { yz.y * f, zx.y * f, xy.y * f }, { yz.z * f, zx.z * f, xy.z * f },
        {} };
    // Undoing p * T + at means turning back the offset as well, with the sign changed.
    m.at = m.Turn(at) * -1;
    return m;
}

Matrix Turned(Vec3 angles)
{
    const float sx = std::sin(angles.x * degree), cx = std::cos(angles.x * degree);
    const float sy = std::sin(angles.y * degree), cy = std::cos(angles.y * degree);
    const float sz = std::sin(angles.z * degree), cz = std::cos(angles.z * degree);
    return {
        { cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz },
        { -cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz },
        { sy * cx, -sx, cy * cx },
        {},
    };
}

Vec3 AnglesOf(const Matrix& turn)
{
    // Scale is divided out first, since the sines and cosines are read straight from the axes.
    const Vec3 x = turn.x * (1 / turn.x.Length()), y = turn.y * (1 / turn.y.Length()),
               z = turn.z * (1 / turn.z.Length());
    // Rounding can exceed 1, where asin has no result.
    const float sine = std::clamp(-z.y, -1.f, 1.f);
    Vec3 angles { std::asin(sine), std::atan2(z.x, z.z), std::atan2(x.y, y.y) };
    if (std::abs(sine) > 0.99999f) // Looking along y: only the sum of the other two turns shows.
        angles = { angles.x, std::atan2(-x.z, x.x), 0 };
    const auto positive = [](float radians) {
        const float degrees = radians / degree;
        // -90 becomes 270, while a tiny negative remainder becomes nearly 0 instead of nearly 360.
        return degrees < -0.00001f ? degrees + 360 : std::abs(degrees);
    };
    return { positive(angles.x), positive(angles.y), positive(angles.z) };
}
