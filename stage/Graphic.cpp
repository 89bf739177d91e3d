#include "stage/Graphic.h"
#include "stage/Object.h"
#include "stage/Painter.h"
#include "stage/Scene.h"
#include "stage/text/GlyphSheet.h"

COMPONENT(Graphic, Component)

uint32_t Pack(Color color)
{
    const auto byte = [](float part) { return uint32_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
    const float a = std::clamp(color.a, 0.f, 1.f);
    return byte(color.r * a) | byte(color.g * a) << 8 | byte(color.b * a) << 16 | byte(a) << 24;
}

void Mesh::Use(Ref<Texture> texture, Blend blend)
{
    if (parts.empty() || parts.back().begin != corners.size())
        parts.emplace_back();
    parts.back() = { texture, blend, uint32_t(corners.size()) };
}

void Mesh::Quad(Rect at, Rect uv, uint32_t color)
{
    const uint32_t first = uint32_t(points.size());
    points.insert(points.end(),
        { { at.min, { uv.min.x, uv.max.y }, color }, { { at.min.x, at.max.y }, uv.min, color },
            { at.max, { uv.max.x, uv.min.y }, color }, { { at.max.x, at.min.y }, uv.max, color } });
    corners.insert(corners.end(), { first, first + 1, first + 2, first + 2, first + 3, first });
}

void Mesh::Soften(uint32_t first, uint32_t count, float side)
{
    const float width = side * GlyphSheet::Rim();
    const auto wayFrom = [&](uint32_t place, uint32_t step) { // to the next point that lies elsewhere
        const Vec2 from = points[first + place].at;
        for (uint32_t i = (place + step) % count; i != place; i = (i + step) % count)
            if (const Vec2 way = points[first + i].at - from; way.Length() > 0.001f)
                return way / way.Length();
        return Vec2();
    };
    const uint32_t rim = uint32_t(points.size());
    for (uint32_t i = 0; i < count; ++i) {
        const Vec2 come = -wayFrom(i, count - 1), go = wayFrom(i, 1);
        const Vec2 both = come + go;
        const float sharp = std::max(0.5f, 1 + come.x * go.x + come.y * go.y); // Sharp corners do not grow thorns.
        const Vertex edge = points[first + i];
        points.push_back({ edge.at + Vec2 { both.y, -both.x } * (width / sharp), edge.uv, 0 });
    }
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t next = (i + 1) % count;
        for (const uint32_t corner : { first + i, rim + i, rim + next, rim + next, first + next, first + i })
            corners.push_back(corner);
    }
}

void Mesh::Clear()
{
    points.clear();
    corners.clear();
    parts.clear();
}

bool Graphic::Covers(Vec2 own) const { return Reach().Contains(own); }

Rect Graphic::Reach() const
{
    constexpr float longest = 2400;
    const Vec2 canvas = Scene::CanvasSize();
    Rect area = object->Area();
    if (canvas.y > longest && area.Height() >= longest && area.Width() > canvas.x) {
        area.min.y -= canvas.y - longest;
        area.max.y += canvas.y - longest;
    }
    return area;
}

void Graphic::Redraw()
{
    if (!isDrawn)
        return;
    isDrawn = false;
    Painter::redrawn.push_back(this);
}

void Graphic::SetColor(Color value)
{
    if (color == value)
        return;
    color = value;
    Redraw();
}
