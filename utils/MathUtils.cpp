/*
 * Arithmetic for whole numbers that throws where a result would not fit, along with byte order,
 * chance, even spacing and curves. The integer functions share CheckAboveZero and Fit; Evaluate
 * builds its curves from the slow-starting ones in In, relying on the order of the Ease values.
 */
#include "utils/MathUtils.h"
#include "stage/Random.h"
#include "stage/Script.h"
#include <bit>
#include <limits>
#include <numeric>
#include <stdexcept>

namespace Util::MathUtils {
namespace {
void CheckAboveZero(int a, int b)
{
    if (a <= 0 || b <= 0)
        throw std::domain_error("both numbers must be above 0");
}

int Fit(int64_t value)
{
    // The way through int changes a value that does not fit: 2147483648 comes back negative and so
    // differs.
    if (value != int(value))
        throw std::overflow_error("the result is too large");
    return int(value);
}
}

int Gcd(int a, int b)
{
    CheckAboveZero(a, b);
    return std::gcd(a, b);
}

int Lcm(int a, int b)
{
    CheckAboveZero(a, b);
    // Worked out in 64 bits, where the multiple of two ints has room, so that Fit sees the true
    // result.
    return Fit(std::lcm<int64_t>(a, b));
}

int ToThePowerOf(int value, int power)
{
    if (power < 0)
        throw std::invalid_argument("a negative power");
    if (value == 0 && power == 0)
        throw std::domain_error("0 to the power 0");
    // For 0, 1 and -1, whose powers never overflow and so would not end the loop early: -1 to the
    // power 3 is -1, to the power 4 it is 1.
    if (std::abs(value) <= 1)
        return power % 2 ? value : value * value; // without a long loop
    int result = 1;
    // Checked at each step, while the product still fits 64 bits. From 2 upwards in size, Fit
    // throws by the 32nd round at the latest, however large the power.
    for (; power > 0; --power)
        result = Fit(int64_t(result) * value);
    return result;
}

template <class Integer> Integer NextPow2(Integer value)
{
    if (value <= 0)
        return 1;
    // The largest power of two that the type holds: 64 for int8_t, so 64 passes and 65 throws.
    if (value > Integer(1) << (std::numeric_limits<Integer>::digits - 1))
        throw std::overflow_error("no power of two that large");
    return std::bit_ceil(std::make_unsigned_t<Integer>(value));
}
// The template's body is in this source file, so other files can link only the types listed here.
template int8_t NextPow2(int8_t);
template int16_t NextPow2(int16_t);
template int32_t NextPow2(int32_t);
template int64_t NextPow2(int64_t);
template uint8_t NextPow2(uint8_t);
template uint16_t NextPow2(uint16_t);
template uint32_t NextPow2(uint32_t);
template uint64_t NextPow2(uint64_t);

// 0 has no bit set and is not a power of two.
bool IsPow2(uint64_t value) { return std::has_single_bit(value); }
bool IsPow2(int64_t value) { return IsPow2(uint64_t(value)); }

int ReverseByteOrderInternal(int value) { return int(__builtin_bswap32(uint32_t(value))); }
int ReverseByteOrder(int value)
{
    // The network's order is big-endian, so a big-endian machine changes nothing. On a
    // little-endian one 1 becomes 16777216.
    return std::endian::native == std::endian::little ? ReverseByteOrderInternal(value) : value;
}

// Unit is drawn first, so even a certain outcome uses up one random number.
bool P(float probability) { return Random::Unit() < probability || probability == 1; }
bool FiftyFifty() { return P(0.5f); }

std::vector<float> Participation(float length, int count)
{
    if (count < 1)
        throw std::out_of_range("count");
    // A length of 12 in 3 parts gives parts of 4 with centres at 2, 6 and 10.
    const float part = length / float(count);
    std::vector<float> centres;
    for (int i = 0; i < count; ++i)
        centres.push_back(part / 2 + part * float(i));
    return centres;
}

template <class Point> Point BezierInterpolate(std::vector<Point> points, float t)
{
    t = std::clamp(t, 0.f, 1.f);
    // De Casteljau's method: each round mixes neighbours in place and leaves one point fewer,
    // until the first is the result. The vector is a copy, so the caller's points stay as they
    // are.
    for (std::size_t left = points.size(); left > 1; --left)
        for (std::size_t i = 1; i < left; ++i)
            points[i - 1] = Mix(points[i - 1], points[i], t);
    return points.empty() ? Point() : points[0];
}
template Vec2 BezierInterpolate(std::vector<Vec2>, float);
template Vec3 BezierInterpolate(std::vector<Vec3>, float);

namespace {
constexpr float pi = 3.1415927f, halfPi = 1.5707964f;

// The curve that starts slowly. Its mirror ends slowly, and one half of each makes the third form.
float In(Ease ease, float t)
{
    switch (ease) {
    case Ease::InSine:
        return 1 - std::cos(t * halfPi);
    case Ease::InQuad:
        return t * t;
    case Ease::InCubic:
        return t * t * t;
    case Ease::InQuart:
        return t * t * t * t;
    case Ease::InQuint:
        return t * t * t * t * t;
    case Ease::InExpo:
        // The power alone would give about 0.001 at 0, and the curve would start with a small
        // jump.
        return t == 0 ? 0 : std::pow(2.f, 10 * (t - 1));
    case Ease::InCirc:
        return 1 - std::sqrt(1 - t * t);
    default:
        return t;
    }
}
}

float Evaluate(Ease ease, float time, float duration)
{
    const float t = time / duration;
    if (ease == Ease::Linear)
        return t;
    if (ease < Ease::Linear || ease > Ease::InOutCirc)
        ease = Ease::OutQuad;

    // Needs each family in the enum as in, out, in-out, straight after Linear. InOutQuad is 6:
    // form 2, and 6 - 2 = 4 is InQuad. At t = 0.75 it yields 1 - 0.25 / 2 = 0.875.
    const int form = (int(ease) - 1) % 3; // in, out, in and out
    const Ease in = Ease(int(ease) - form);
    if (form == 0)
        return In(in, t);
    if (form == 1)
        return 1 - In(in, 1 - t);
    return t < 0.5f ? In(in, 2 * t) / 2 : 1 - In(in, 2 - 2 * t) / 2;
}
}

CALLS(Util::MathUtils::Gcd, Util::MathUtils::Lcm, Util::MathUtils::ToThePowerOf, Util::MathUtils::ReverseByteOrder,
    Util::MathUtils::ReverseByteOrderInternal, Util::MathUtils::P, Util::MathUtils::FiftyFifty,
    Util::MathUtils::Participation, Util::MathUtils::Evaluate)
