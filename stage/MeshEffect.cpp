#include "stage/MeshEffect.h"
#include "stage/Object.h"
#include <numbers>

COMPONENT(MeshEffect, Component)
COMPONENT(Gradient, MeshEffect)
COMPONENT(Shadow, MeshEffect)
COMPONENT(Outline, MeshEffect)

void MeshEffect::Changed()
{
    if (object)
        for (const Ref<Graphic>& graphic : object->FindAll<Graphic>())
            graphic->Redraw();
}

static uint32_t Multiply(uint32_t a, uint32_t b)
{
    uint32_t product = 0;
    for (int shift = 0; shift < 32; shift += 8)
        product |= ((a >> shift & 255) * (b >> shift & 255) + 127) / 255 << shift;
    return product;
}

void Gradient::Change(Mesh& mesh, const Rect& area)
{
    for (Vertex& point : mesh.points) {
        const Vec2 part = (point.at - area.min) / area.Size();
        const Color mixed = Mix(bottom, top, std::clamp(isSideways ? part.x : part.y, 0.f, 1.f));
        point.color = Multiply(point.color, Pack(mixed));
    }
}

void MeshEffect::PutBelow(Mesh& mesh, Color color, std::span<const Vec2> offsets, bool isClear)
{
    const uint32_t tint = Pack(color);
    Mesh all;
    const auto add = [&](Vec2 offset, bool isCopy) {
        const uint32_t first = uint32_t(all.points.size()), corner = uint32_t(all.corners.size());
        for (const Vertex& point : mesh.points) {
            const uint32_t alpha = point.color >> 24;
            const uint32_t copied = Multiply(tint, (isClear || !alpha ? alpha : 255) * 0x01010101u);
            all.points.push_back({ point.at + offset, point.uv, isCopy ? copied : point.color });
        }
        for (const uint32_t own : mesh.corners)
            all.corners.push_back(first + own);
        for (const Mesh::Part& part : mesh.parts)
            all.parts.push_back({ part.texture, isCopy ? Blend::Normal : part.blend, corner + part.begin });
    };
    for (const Vec2 offset : offsets)
        add(offset, true);
    add({}, false);
    mesh = std::move(all);
}

void Shadow::Change(Mesh& mesh, const Rect&) { PutBelow(mesh, color, { &offset, 1 }); }

void Outline::Change(Mesh& mesh, const Rect&)
{
    constexpr int count = 12; // Fewer leave notches at thin strokes.
    Vec2 offsets[count];
    for (int i = 0; i < count; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / count;
        offsets[i] = Vec2 { std::cos(angle), std::sin(angle) } * width;
    }
    PutBelow(mesh, color, offsets);
}
