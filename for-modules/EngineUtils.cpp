/*
 * Gives an object's path and world size, turns objects step by step, and draws marks through
 * DebugLines. The four turning calls differ only in the forward and up directions they give to
 * Look. Look builds the wanted turn and goes at most one frame's share of the way, so a lasting
 * turn needs a call in each frame.
 */
#include "for-modules/EngineUtils.h"
#include "for-modules/DebugLines.h"
#include "stage/Scene.h"
#include "stage/Script.h"

namespace Util::EngineUtils {
namespace {
Vec3 Cross(Vec3 a, Vec3 b) { return { a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x }; }
float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
Vec3 Unit(Vec3 v) { return v * (1 / v.Length()); }

// The up direction need not be square to forward, only not parallel to it: x is made square to
// both, then y to z and x.
Matrix LookingAlong(Vec3 forward, Vec3 up)
{
    const Vec3 z = Unit(forward), x = Unit(Cross(up, z));
    return { x, Cross(z, x), z, {} };
}

// The axis must have length 1. A quarter turn of (1, 0, 0) about (0, 0, 1) gives (0, 1, 0).
Vec3 TurnedAbout(Vec3 axis, float angle, Vec3 v)
{
    return v * std::cos(angle) + Cross(axis, v) * std::sin(angle) + axis * (Dot(axis, v) * (1 - std::cos(angle)));
}

// From one turn to another on the shortest way, but not further than `most` (in radians).
Matrix TurnedTowards(const Matrix& from, const Matrix& to, float most)
{
    const Matrix way = to * from.Inverse();
    Vec3 axis { way.y.z - way.z.y, way.z.x - way.x.z, way.x.y - way.y.x };
    // The axis is still 2 sin of the angle long, and the diagonal's sum less 1 is 2 cos, so atan2
    // needs no scaling: a quarter turn has 2 and 0.
    const float angle = std::atan2(axis.Length(), way.x.x + way.y.y + way.z.z - 1);
    if (angle <= most)
        return to;
    if (axis.Length() < 0.001f) { // Half a turn: the axis is what stays in place.
        // Each sum lies along the axis, but some may be zero, so the longest is taken. About z
        // they are (0, 0, 0), (0, 0, 0) and (0, 0, 2).
        const Vec3 kept[] = { way.x + Vec3(1, 0, 0), way.y + Vec3(0, 1, 0), way.z + Vec3(0, 0, 1) };
        axis = *std::ranges::max_element(kept, {}, &Vec3::Length);
    }
    axis = Unit(axis);
    return { TurnedAbout(axis, most, from.x), TurnedAbout(axis, most, from.y), TurnedAbout(axis, most, from.z), {} };
}

void Look(Ref<Object> node, Vec3 forward, Vec3 up, float degreesPerSecond)
{
    // This also catches forward and up being parallel, where Unit would divide by zero.
    if (Cross(up, forward).Length() == 0)
        return; // No direction at all: it stands on its target.
    const float most = degreesPerSecond * Clock::step * 3.14159265f / 180;
    node->SetWorldAngles(AnglesOf(TurnedTowards(Turned(node->WorldAngles()), LookingAlong(forward, up), most)));
}
}

std::string FullHierarchy(Ref<Object> node)
{
    if (!node)
        return "[WARNING] This transform is null!";
    const Ref<Object> parent = node->Parent();
    return parent ? FullHierarchy(parent) + "/" + node->name : node->name;
}

Vec2 RectTransformStates(Ref<Object> node) { return node->Area().Size() * node->WorldScale().Flat(); }

void LookTowards3D(Ref<Object> node, Vec3 target, Vec3 up, float degreesPerSecond)
{
    Look(node, target - node->WorldAt(), up, degreesPerSecond);
}
void LookAway3D(Ref<Object> node, Vec3 target, Vec3 up, float degreesPerSecond)
{
    Look(node, node->WorldAt() - target, up, degreesPerSecond);
}
void LookTowardsUI(Ref<Object> node, Vec3 target, float degreesPerSecond)
{
    // As z stays fixed, the way to the target serves as up, and only its x and y count.
    Look(node, { 0, 0, 1 }, target - node->WorldAt(), degreesPerSecond);
}
void LookAwayUI(Ref<Object> node, Vec3 target, float degreesPerSecond)
{
    Look(node, { 0, 0, 1 }, node->WorldAt() - target, degreesPerSecond);
}

void DrawPoint(Vec3 point, Color color, float boundSize, float duration)
{
    // The size is half a side: 5 gives a square 10 wide.
    const Vec2 at = point.Flat(), up { boundSize, boundSize }, down { boundSize, -boundSize };
    const Vec2 corners[] = { at + up, at - down, at - up, at + down }; // from the upper right one on
    for (int i = 0; i < 4; ++i)
        DebugLines::Show(corners[i], corners[(i + 1) % 4], color, duration);
}

void DrawX(float x, Color color, float duration)
{
    const float edge = Scene::CanvasSize().y / 2;
    DebugLines::Show({ x, -edge }, { x, edge }, color, duration);
}

void DrawY(float y, Color color, float duration)
{
    const float edge = Scene::CanvasSize().x / 2;
    DebugLines::Show({ -edge, y }, { edge, y }, color, duration);
}
}

CALLS(Util::EngineUtils::FullHierarchy, Util::EngineUtils::RectTransformStates, Util::EngineUtils::LookTowards3D,
    Util::EngineUtils::LookAway3D, Util::EngineUtils::LookTowardsUI, Util::EngineUtils::LookAwayUI,
    Util::EngineUtils::DrawPoint, Util::EngineUtils::DrawX, Util::EngineUtils::DrawY)
