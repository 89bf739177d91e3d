/*
 * Keeps one shared layer of timed lines and draws them as thin rectangles. The first Show creates
 * the layer under the scene's root; each call adds a line with its time of expiry. Update drops
 * expired lines and asks for a redraw only if one went.
 */
#include "for-modules/DebugLines.h"
#include "stage/HotFix.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"

COMPONENT(DebugLines, Graphic)

constexpr float width = 4; // thin, and still seen on a small screen
static PerRun<Ref<DebugLines>> all;

void DebugLines::Show(Vec2 from, Vec2 to, Color color, float duration)
{
    HOTFIX_STATIC(from, to, color, duration);
    if (!*all) {
        const Ref<Object> object = Object::New("DebugLines", Scene::Root());
        object->Stretch();
        all = object->Add<DebugLines>();
        (*all)->takesTaps = false;
    }
    (*all)->lines.push_back({ from, to, Pack(color), Clock::now + duration });
    (*all)->object->SetIndex(-1);
    (*all)->Redraw();
}

void DebugLines::Update()
{
    if (std::erase_if(lines, [](const Line& line) { return line.until < Clock::now; }))
        Redraw();
}

void DebugLines::Draw(Mesh& mesh)
{
    mesh.Use(nullptr);
    for (const auto& [from, to, color, until] : lines) {
        // The side is square to the way and half the width long: for (30, 40) it is (-1.6, 1.2).
        // The lower bound avoids dividing by zero.
        const Vec2 way = to - from, side = Vec2 { -way.y, way.x } * (width / 2 / std::max(way.Length(), 0.001f));
        const uint32_t first = mesh.points.size();
        for (const Vec2 at : { from - side, from + side, to + side, to - side })
            mesh.points.push_back({ at, {}, color });
        for (const int corner : { 0, 1, 2, 0, 2, 3 })
            mesh.corners.push_back(first + corner);
    }
}
