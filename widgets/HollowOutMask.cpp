/*
 * Draws a tinted sheet with a rounded hole over a target and decides which taps the sheet takes.
 * RefreshView works out the hole in the mask's own space and asks for a redraw only when it has
 * changed, so it can run after each update. Draw then builds a ring of triangles between the hole
 * and the outer corners. Covers tests the target itself, not the drawn hole.
 */
#include "widgets/HollowOutMask.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include <numbers>

COMPONENT(HollowOutMask, Graphic)

void HollowOutMask::SetTarget(Ref<Object> value)
{
    HOTFIX(value);
    target = value;
    RefreshView();
}

Rect HollowOutMask::CalculateRelativeRectTransformBounds(Ref<Object> root, Ref<Object> child)
{
    HOTFIX_STATIC(root, child);
    // Reversed infinities let the first corner set both ends. A turned child gets the upright box
    // around it.
    Rect bounds { { INFINITY, INFINITY }, { -INFINITY, -INFINITY } };
    for (const Vec3 corner : child->Corners()) {
        const Vec3 own = root->ToOwn(corner);
        bounds.min = { std::min(bounds.min.x, own.x), std::min(bounds.min.y, own.y) };
        bounds.max = { std::max(bounds.max.x, own.x), std::max(bounds.max.y, own.y) };
    }
    return bounds;
}

void HollowOutMask::RefreshView()
{
    Rect now;
    if (target) {
        now = CalculateRelativeRectTransformBounds(object, target);
        const Vec2 around { float(border), float(border) };
        // A target from 0,0 to 100,50 with border 10 and postion 5,0 gives a hole from -5,-10 to
        // 115,60.
        now = { now.min - around + postion, now.max + around + postion };
    }
    if (now == hole)
        return;
    hole = now;
    Redraw();
}

bool HollowOutMask::Covers(Vec2 own) const
{
    if (!Graphic::Covers(own))
        return false;
    // The border around the target still takes taps, since only the target's own area is left out.
    return !target || !target->Area().Contains(target->OnPlane(object->World() * own));
}

void HollowOutMask::Draw(Mesh& mesh)
{
    const uint32_t tint = Pack(color);
    if (hole == Rect())
        return mesh.Quad(Reach(), {}, tint);

    const int pieces = std::clamp(segements, 1, 20), count = 4 * pieces;
    // Larger than half the hole, the radius would make the corners overlap.
    const float radius = std::min({ float(roundRectangleRadius), hole.Width() / 2, hole.Height() / 2 });
    constexpr Vec2 sides[] { { 1, 1 }, { 0, 1 }, { 0, 0 }, { 1, 0 } }; // against the clock from the upper right
    for (int i = 0; i < count; ++i) {
        // With 10 pieces, points 0 to 9 round the upper right corner, 10 to 19 the upper left, and
        // so on.
        const Vec2 side = sides[i / pieces];
        const float angle = float(i) * 2 * std::numbers::pi_v<float> / float(count);
        const Vec2 centre = hole.At(side) - (side * 2 - Vec2 { 1, 1 }) * radius;
        mesh.points.push_back({ centre + Vec2 { std::cos(angle), std::sin(angle) } * radius, {}, tint });
    }
    // 100 wide with outline 20 and a pivot in the middle runs from -60 to 60.
    const Vec2 size = Reach().Size() + Vec2(float(outline), float(outline));
    for (const Vec2 side : sides)
        mesh.points.push_back({ (side - object->Pivot()) * size, {}, tint });

    // Each outer corner reaches over a corner of the hole; between them two triangles fill the strip.
    for (int i = 0; i < count; ++i) {
        // Indices count from 0, so the mesh must come in without points. With 10 pieces the outer
        // corners are 40 to 43, in the same order as the corners of the hole.
        const uint32_t here(i), next((i + 1) % count), outer(count + i / pieces);
        mesh.corners.insert(mesh.corners.end(), { here, outer, next });
        if ((i + 1) % pieces == 0) {
            // At i = 9 this adds 10, 40, 41; at i = 39 both indices wrap, giving 0, 43, 40.
            const uint32_t other(count + (i / pieces + 1) % 4);
            mesh.corners.insert(mesh.corners.end(), { next, outer, other });
        }
    }
    // This range is the rim of the hole, which is why its points are pushed before the outer
    // corners.
    mesh.Soften(0, uint32_t(count), -1);
}
