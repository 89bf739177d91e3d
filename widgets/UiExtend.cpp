#include "widgets/UiExtend.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include <numbers>

namespace UiExtend {
COMPONENT(Ring, Graphic)
COMPONENT(GraphicOutline, MeshEffect)
COMPONENT(OnceTimer, Component)

// ---- Ring ----

float Ring::ShorterSide() const
{
    const Vec2 size = object->Area().Size();
    return std::min(size.x, size.y);
}

void Ring::SetNormalized(bool value)
{
    HOTFIX(value);
    if (value == normalized)
        return;
    const float side = ShorterSide();
    innerCircleDiameter = !value ? innerCircleDiameter * side
        : side == 0              ? 0
                                 : std::clamp(innerCircleDiameter / side, 0.f, 1.f);
    normalized = value;
    Redraw();
}

void Ring::SetInnerCircleDiameter(float value)
{
    HOTFIX(value);
    if (value == innerCircleDiameter)
        return;
    innerCircleDiameter = value;
    Redraw();
}

void Ring::SetSegments(int value)
{
    HOTFIX(value);
    if (value == segments)
        return;
    segments = value;
    Redraw();
}

void Ring::SetTexture(Sprite value)
{
    HOTFIX(value);
    if (value == texture)
        return;
    texture = std::move(value);
    Redraw();
}

void Ring::SetNativeSize()
{
    HOTFIX();
    object->SetAnchors({ 0.5f, 0.5f }, { 0.5f, 0.5f });
    object->SetSize(texture.Size());
}

void Ring::Draw(Mesh& mesh)
{
    const Ref<Texture> page = texture.Page();
    if (texture && !page)
        return; // Its sheet was unloaded.
    mesh.Use(page);
    const Rect area = object->Area();
    const Piece piece = texture.Over(area);
    const uint32_t tint = Pack(color);
    if (segments < 3)
        return mesh.Quad(piece.at, piece.uv, tint);

    segments = std::min(segments, 128);
    innerCircleDiameter = std::clamp(innerCircleDiameter, 0.f, normalized ? 1.f : INFINITY);
    const float side = ShorterSide();
    const float inner = normalized ? innerCircleDiameter : side == 0 ? 0 : std::min(innerCircleDiameter / side, 1.f);
    const uint32_t count = uint32_t(segments);
    for (const float part : { inner, 1.f })
        for (uint32_t i = 0; i < count; ++i) {
            const float angle = float(i) * 2 * std::numbers::pi_v<float> / float(count);
            const Vec2 at = area.Centre() + area.Size() / 2 * Vec2 { std::cos(angle), std::sin(angle) } * part;
            mesh.points.push_back({ at, piece.UvAt(at), tint });
        }
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t next = (i + 1) % count;
        mesh.corners.insert(mesh.corners.end(), { i, next, i + count, next, next + count, i + count });
    }
    if (inner > 0)
        mesh.Soften(0, count, -1);
    mesh.Soften(count, count);
}

// ---- GraphicOutline ----

void GraphicOutline::Change(Mesh& mesh, const Rect&)
{
    const Vec2 d = effectDistance, e = d * std::numbers::sqrt2_v<float> / 2;
    const Vec2 offsets[] { e, { d.x, 0 }, { e.x, -e.y }, { 0, d.y }, { -e.x, e.y }, { -d.x, 0 }, -e, { 0, -d.y } };
    PutBelow(mesh, effectColor, offsets, useGraphicAlpha);
}

// ---- OnceTimer ----

void OnceTimer::Update()
{
    HOTFIX();
    if (time >= 0) {
        time -= useUnscaledTime ? Clock::realStep : Clock::step;
        return;
    }
    OnTimeUp();
    Destroy();
}
}
