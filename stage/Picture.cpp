#include "stage/Picture.h"
#include "stage/Assets.h"
#include "stage/Object.h"
#include <numbers>

COMPONENT(Picture, Graphic)

void Picture::SetSprite(Sprite value)
{
    if (sprite == value)
        return;
    sprite = std::move(value);
    Redraw();
}

void Picture::TakeOwnSize()
{
    if (sprite)
        object->SetAreaSize(sprite.Size());
}

void Picture::SetFilled(float part)
{
    if (filled == part)
        return;
    filled = part;
    Redraw();
}

// ---- Pieces: a part of the area with its part of the texture ----

struct Piece {
    Rect at, uv;
};

// Leaves what lies inside `to`.
static bool Cut(Piece& piece, const Rect& to)
{
    const Rect whole = piece.at;
    piece.at = { { std::max(whole.min.x, to.min.x), std::max(whole.min.y, to.min.y) },
        { std::min(whole.max.x, to.max.x), std::min(whole.max.y, to.max.y) } };
    if (piece.at.min.x >= piece.at.max.x || piece.at.min.y >= piece.at.max.y)
        return false;
    const Vec2 from = (piece.at.min - whole.min) / whole.Size(), end = (piece.at.max - whole.min) / whole.Size();
    const Rect uv = piece.uv; // counts from above
    piece.uv = { uv.At({ from.x, 1 - end.y }), uv.At({ end.x, 1 - from.y }) };
    return true;
}

// What is left of a piece when a hand has gone from `start` over the part `filled` of a circle around `centre`.
static void DrawSector(
    Mesh& mesh, const Piece& piece, Vec2 centre, float start, float filled, float direction, uint32_t color)
{
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    const Rect& at = piece.at;
    const auto point = [&](Vec2 p) {
        const Vec2 part = (p - at.min) / at.Size();
        mesh.points.push_back({ p, piece.uv.At({ part.x, 1 - part.y }), color });
    };
    const auto edge = [&](float angle) { // Where the hand leaves the area
        const Vec2 way { std::sin(angle), std::cos(angle) };
        const float x = way.x > 0 ? at.max.x - centre.x : at.min.x - centre.x;
        const float y = way.y > 0 ? at.max.y - centre.y : at.min.y - centre.y;
        const float length =
            std::min(std::abs(way.x) > 1e-6f ? x / way.x : 1e9f, std::abs(way.y) > 1e-6f ? y / way.y : 1e9f);
        return centre + way * length;
    };
    // The corners that the hand passes, in its order
    std::vector<float> angles { 0, filled * turn };
    for (const Vec2 corner : { at.min, Vec2 { at.min.x, at.max.y }, at.max, Vec2 { at.max.x, at.min.y } }) {
        const Vec2 way = corner - centre;
        const float passed = std::fmod((std::atan2(way.x, way.y) - start) * direction + 2 * turn, turn);
        if (passed < filled * turn)
            angles.push_back(passed);
    }
    std::ranges::sort(angles);
    const uint32_t first = uint32_t(mesh.points.size());
    point(centre);
    for (const float angle : angles)
        point(edge(start + direction * angle));
    for (uint32_t i = 1; i < angles.size(); ++i)
        for (const uint32_t corner : { 0u, i, i + 1 })
            mesh.corners.push_back(first + corner);
}

void Picture::Draw(Mesh& mesh)
{
    const uint32_t tint = Pack(color);
    Rect area = object->Area();
    if (sprite.IsMissing()) {
        if (Assets::showsMissing)
            mesh.Quad(area, {}, Pack({ 1, 0, 1, 0.5f }));
        return;
    }
    const Ref<Texture> page = sprite.Page();
    if (sprite && !page) // Its sheet was unloaded.
        return;
    mesh.Use(page);

    std::vector<Piece> pieces;
    if (!sprite) {
        pieces.push_back({ area, {} });
    } else {
        const SheetPicture& picture = sprite.Picture();
        const Vec2 pagePixels { float(page->Width()), float(page->Height()) };
        const Rect uv { Vec2 { float(picture.x), float(picture.y) } / pagePixels,
            Vec2 { float(picture.x + picture.width), float(picture.y + picture.height) } / pagePixels };
        const Edges& margin = picture.margin;
        const Vec2 low { margin.left, margin.bottom }, high { margin.right, margin.top };
        if (keepsShape && picture.size.x > 0 && picture.size.y > 0) {
            const Vec2 most = area.Size() / picture.size;
            const Vec2 half = picture.size * std::min(most.x, most.y) / 2;
            area = { area.Centre() - half, area.Centre() + half };
        }
        if (picture.IsNinePart()) {
            // The fixed edges keep their size while there is room for them.
            const Rect outer { area.min - low, area.max + high };
            const Edges& fixed = picture.fixed;
            const Vec2 pixels = picture.size + low + high;
            const float wide = std::min(1.f, outer.Width() / std::max(fixed.left + fixed.right, 1.f));
            const float tall = std::min(1.f, outer.Height() / std::max(fixed.bottom + fixed.top, 1.f));
            const float x[] { outer.min.x, outer.min.x + fixed.left * wide, outer.max.x - fixed.right * wide,
                outer.max.x };
            const float y[] { outer.min.y, outer.min.y + fixed.bottom * tall, outer.max.y - fixed.top * tall,
                outer.max.y };
            const float u[] { 0, fixed.left / pixels.x, 1 - fixed.right / pixels.x, 1 };
            const float v[] { 1, 1 - fixed.bottom / pixels.y, fixed.top / pixels.y, 0 };
            for (int row = 0; row < 3; ++row)
                for (int column = 0; column < 3; ++column)
                    if (x[column] < x[column + 1] && y[row] < y[row + 1])
                        pieces.push_back({ { { x[column], y[row] }, { x[column + 1], y[row + 1] } },
                            { uv.At({ u[column], v[row + 1] }), uv.At({ u[column + 1], v[row] }) } });
        } else if (isTiled && picture.size.x >= 1 && picture.size.y >= 1) {
            for (float y = area.max.y; y > area.min.y; y -= picture.size.y)
                for (float x = area.min.x; x < area.max.x; x += picture.size.x)
                    if (Piece piece {
                            { { x - low.x, y - picture.size.y - low.y }, { x + picture.size.x + high.x, y + high.y } },
                            uv };
                        Cut(piece, area))
                        pieces.push_back(piece);
        } else {
            const Vec2 grown = area.Size() / picture.size;
            pieces.push_back({ { area.min - low * grown, area.max + high * grown }, uv });
        }
    }

    const float part = std::clamp(filled, 0.f, 1.f);
    Rect left { { -1e9f, -1e9f }, { 1e9f, 1e9f } }; // What a linear filling leaves
    if (fill == Fill::FromLeft)
        left.max.x = Mix(area.min.x, area.max.x, part);
    else if (fill == Fill::FromRight)
        left.min.x = Mix(area.max.x, area.min.x, part);
    else if (fill == Fill::FromBottom)
        left.max.y = Mix(area.min.y, area.max.y, part);
    else if (fill == Fill::FromTop)
        left.min.y = Mix(area.max.y, area.min.y, part);
    const bool isRadial = fill >= Fill::Clockwise && part < 1;
    for (Piece& piece : pieces) {
        if (fill != Fill::Whole && part <= 0)
            break;
        if (isRadial)
            DrawSector(mesh, piece, area.Centre(), fillStart * std::numbers::pi_v<float> / 180, part,
                fill == Fill::Clockwise ? 1 : -1, tint);
        else if (fill == Fill::Whole || Cut(piece, left))
            mesh.Quad(piece.at, piece.uv, tint);
    }
}
