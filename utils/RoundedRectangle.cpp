#include "utils/RoundedRectangle.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

namespace Orix::EngineCoreModule::UI {
COMPONENT(RoundedRectangle, Graphic)

static float ShorterSide(Rect area) { return std::min(area.Width(), area.Height()); }

RoundedRectangle::Radii RoundedRectangle::CornerRadii() const
{
    return { upperLeftCornerRadius, upperRightCornerRadius, lowerLeftCornerRadius, lowerRightCornerRadius };
}

void RoundedRectangle::SetCornerRadii(Radii radii)
{
    HOTFIX(radii);
    if (radii == CornerRadii())
        return;
    std::tie(upperLeftCornerRadius, upperRightCornerRadius, lowerLeftCornerRadius, lowerRightCornerRadius) =
        std::tuple_cat(radii);
    Redraw();
}

void RoundedRectangle::SetSegments(int value)
{
    HOTFIX(value);
    segments = value;
    Redraw();
}

void RoundedRectangle::SetTexture(Sprite value)
{
    HOTFIX(value);
    texture = std::move(value);
    Redraw();
}

void RoundedRectangle::SetNativeSize()
{
    HOTFIX();
    object->SetAnchors({ 0.5f, 0.5f }, { 0.5f, 0.5f });
    object->SetSize(texture.Size());
}

void RoundedRectangle::SetNormalized(bool value)
{
    HOTFIX(value);
    if (value == normalized)
        return;
    const float side = ShorterSide(object->Area());
    Radii radii = CornerRadii();
    for (float& radius : radii)
        radius = !value ? radius * side : side == 0 ? 0 : std::clamp(radius / side, 0.f, 0.5f);
    normalized = value;
    SetCornerRadii(radii);
    Redraw();
}

void RoundedRectangle::Draw(Mesh& mesh)
{
    segments = std::clamp(segments, 1, 32); // The fields keep what is possible.
    const Rect area = object->Area();
    const float side = ShorterSide(area);

    const Ref<Texture> page = texture.Page();
    if (texture && !page)
        return; // Its sheet was unloaded.
    mesh.Use(page);
    const Piece piece = texture.Over(area);
    const auto addPoint = [&](Vec2 at) { mesh.points.push_back({ at, piece.UvAt(at), Pack(color) }); };
    addPoint(area.Centre());
    const auto addCorner = [&](int quarter, Vec2 direction, float& radius) {
        radius = std::clamp(radius, 0.f, normalized ? 0.5f : std::max(radius, 0.f));
        const float drawn = std::min(normalized ? radius * side : radius, side / 2);
        const Vec2 centre = area.Centre() + direction * (area.Size() / 2 - Vec2 { drawn, drawn });
        for (int i = 0; i <= segments; ++i) {
            const float angle = (quarter + float(i) / segments) * 1.5707964f;
            addPoint(centre + Vec2 { std::cos(angle), std::sin(angle) } * drawn);
        }
    };
    addCorner(0, { 1, 1 }, upperRightCornerRadius);
    addCorner(1, { -1, 1 }, upperLeftCornerRadius);
    addCorner(2, { -1, -1 }, lowerLeftCornerRadius);
    addCorner(3, { 1, -1 }, lowerRightCornerRadius);

    const uint32_t last = mesh.points.size() - 1; // A fan around the centre
    for (uint32_t i = 1; i <= last; ++i)
        mesh.corners.insert(mesh.corners.end(), { 0, i == last ? 1 : i + 1, i });
    mesh.Soften(1, last);
}
}
