#pragma once
#include "stage/Geometry.h"
#include <vector>

namespace Util {

enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
};

// What these cannot work out throws an exception of the standard library.
namespace MathUtils {
int Gcd(int a, int b);
int Lcm(int a, int b);
int ToThePowerOf(int value, int power);
template <class Integer> Integer NextPow2(Integer value); // the smallest power of two not below it, of any size
bool IsPow2(int64_t value);
bool IsPow2(uint64_t value);
int ReverseByteOrder(int value); // between the machine's order and that of the network
int ReverseByteOrderInternal(int value);

bool P(float probability); // true in that part of all draws
bool FiftyFifty();

std::vector<float> Participation(float length, int count); // the centres of equal parts
float Evaluate(Ease ease, float time, float duration);
template <class Point> Point BezierInterpolate(std::vector<Point> points, float t); // Vec2 or Vec3
}

}
