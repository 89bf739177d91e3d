/*
 * Recolours the points of a finished mesh by where they lie between its edges. Change first
 * measures the extent, then mixes the vertical and horizontal colours for each point and
 * multiplies them when both directions apply. Refresh asks for this again after the colours
 * change.
 */
#include "widgets/GradientColor.h"
#include "stage/HotFix.h"

namespace UiEffect {
COMPONENT(GradientColor, MeshEffect)

static Color Unpack(uint32_t color)
{
    const auto byte = [color](int place) { return float(color >> place & 255); };
    // The channels are stored multiplied by alpha: 64 with alpha 128 is 0.5. Alpha 0 gives no
    // usable colour, so Change does not use the own colour of a clear point.
    const float alpha = byte(24);
    return { byte(0) / alpha, byte(8) / alpha, byte(16) / alpha, alpha / 255 };
}

static float Between(float from, float to, float at)
{
    // Without any extent the result is 0, which picks the bottom or left colour.
    return from == to ? 0 : std::clamp((at - from) / (to - from), 0.f, 1.f);
}

void GradientColor::Refresh()
{
    HOTFIX();
    Changed();
}

void GradientColor::Change(Mesh& mesh, const Rect&)
{
    // Both start at the origin: points from x = 20 to 100 are measured from 0, so the leftmost is
    // at 0.2.
    Vec2 min, max;
    for (const Vertex& point : mesh.points) {
        min = { std::min(min.x, point.at.x), std::min(min.y, point.at.y) };
        max = { std::max(max.x, point.at.x), std::max(max.y, point.at.y) };
    }
    const auto isClear = [](const Vertex& point) { return point.color >> 24 == 0; };
    // Only a mesh that is clear throughout takes its alpha from the gradient; otherwise clear
    // points are left alone.
    const bool takesAlpha = isGradientAlpha && !isBeAffectedBySelfColor && std::ranges::all_of(mesh.points, isClear);
    for (Vertex& point : mesh.points) {
        if (isClear(point) && !takesAlpha)
            continue; // a soft edge
        const Color own = Unpack(point.color);
        Color color = isBeAffectedBySelfColor ? own : Color();
        if (direction != Horizontal)
            color = color * Mix(colorBottom, colorTop, Between(min.y, max.y, point.at.y));
        if (direction != Vertical)
            color = color * Mix(colorLeft, colorRight, Between(min.x, max.x, point.at.x));
        if (!isGradientAlpha)
            color.a = own.a;
        point.color = Pack(color);
    }
}
}
