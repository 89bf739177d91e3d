/*
 * Turns a sprite, or a plain area without one, into triangles. Draw first settles the area, then
 * fills a list of pieces: nine for fixed edges, as many as needed for tiles, otherwise a single
 * one. Each piece is then cut down to its filled part and goes to the mesh as a quad, as sectors
 * or with round corners. The setters store a value and ask for a redraw.
 */
#include "stage/Picture.h"
#include "stage/Assets.h"
#include "stage/Object.h"
#include "stage/text/GlyphSheet.h"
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

void Picture::Set(float& field, float value)
{
    if (field == value)
        return;
    field = value;
    Redraw();
}

void Picture::SetFill(Fill way, float start)
{
    // Set asks for a redraw only when the start differs, so a new way with the same start needs
    // the redraw below.
    fill = way;
    Set(fillStart, start);
    Redraw();
}

// ---- Pieces ----

static void PutPolygon(Mesh& mesh, const Piece& piece, const std::vector<Vec2>& polygon, uint32_t color)
{
    // A fan around the first point, which is right only for convex polygons. With fewer than three
    // points no triangle comes out.
    const uint32_t first = uint32_t(mesh.points.size());
    for (const Vec2 point : polygon)
        mesh.points.push_back({ point, piece.UvAt(point), color });
    for (uint32_t i = 2; i < polygon.size(); ++i)
        for (const uint32_t corner : { 0u, i - 1, i })
            mesh.corners.push_back(first + corner);
}

static Piece Cut(const Piece& piece, const Rect& to)
{
    // The picture coordinates are read from the uncut piece, so cutting hides a part and squeezes
    // nothing. Without overlap, min ends up at or beyond max, which IsEmpty tells.
    const Rect at { { std::max(piece.at.min.x, to.min.x), std::max(piece.at.min.y, to.min.y) },
        { std::min(piece.at.max.x, to.max.x), std::min(piece.at.max.y, to.max.y) } };
    return { at, { piece.UvAt({ at.min.x, at.max.y }), piece.UvAt({ at.max.x, at.min.y }) } };
}

static bool IsEmpty(const Rect& rect) { return rect.min.x >= rect.max.x || rect.min.y >= rect.max.y; }

// The edges keep their size while there is room for them.
static void CutInNine(std::vector<Piece>& pieces, const Rect& area, const SheetPicture& picture, const Rect& uv)
{
    const Edges &margin = picture.margin, &fixed = picture.fixed;
    const Vec2 low { margin.left, margin.bottom }, high { margin.right, margin.top };
    const Rect outer { area.min - low, area.max + high };
    const Vec2 own = picture.size + low + high;
    // Both edges shrink alike when they don't fit: 30 and 30 in a width of 40 give a factor of
    // 2/3, so each gets 20 and the middle is left with no width. The 1 keeps the division from
    // zero.
    const float wide = std::min(1.f, outer.Width() / std::max(fixed.left + fixed.right, 1.f));
    const float tall = std::min(1.f, outer.Height() / std::max(fixed.bottom + fixed.top, 1.f));
    const float x[] { outer.min.x, outer.min.x + fixed.left * wide, outer.max.x - fixed.right * wide, outer.max.x };
    const float y[] { outer.min.y, outer.min.y + fixed.bottom * tall, outer.max.y - fixed.top * tall, outer.max.y };
    const float u[] { 0, fixed.left / own.x, 1 - fixed.right / own.x, 1 };
    // Runs against y, because the picture is counted from above: 1 belongs to the lowest edge.
    const float v[] { 1, 1 - fixed.bottom / own.y, fixed.top / own.y, 0 };
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            pieces.push_back({ { { x[column], y[row] }, { x[column + 1], y[row + 1] } },
                { uv.At({ u[column], v[row + 1] }), uv.At({ u[column + 1], v[row] }) } });
}

static void Tile(std::vector<Piece>& pieces, const Rect& area, const SheetPicture& picture, const Rect& uv)
{
    const Vec2 low { picture.margin.left, picture.margin.bottom }, high { picture.margin.right, picture.margin.top };
    // At least 1, or the loops below would never end with an empty size.
    const Vec2 size { std::max(picture.size.x, 1.f), std::max(picture.size.y, 1.f) };
    // Starts at the upper left. An area 100 wide with tiles of 40 gets them at 0, 40 and 80, and
    // Cut leaves 20 of the last.
    for (float y = area.max.y; y > area.min.y; y -= size.y)
        for (float x = area.min.x; x < area.max.x; x += size.x)
            pieces.push_back(
                Cut({ { { x - low.x, y - size.y - low.y }, { x + size.x + high.x, y + high.y } }, uv }, area));
}

// ---- Shapes ----

// What is left of an area when a hand has gone from the angle `start` on by `angle`, up to half a turn.
static std::vector<Vec2> Sector(const Rect& area, Vec2 centre, float start, float angle)
{
    std::vector<Vec2> polygon { area.min, { area.min.x, area.max.y }, area.max, { area.max.x, area.min.y } };
    // Keeps what lies on the line or on the side that `out` points away from. Where an edge
    // crosses the line, a new point is put: distances of 3 and -1 cross at 3/4 of the way.
    const auto keepSide = [&](Vec2 out) { // of a line through the centre
        std::vector<Vec2> kept;
        for (size_t i = 0; i < polygon.size(); ++i) {
            const Vec2 from = polygon[i], to = polygon[(i + 1) % polygon.size()];
            const Vec2 a = from - centre, b = to - centre;
            const float fromOut = a.x * out.x + a.y * out.y, toOut = b.x * out.x + b.y * out.y;
            if (fromOut <= 0)
                kept.push_back(from);
            if ((fromOut < 0 && toOut > 0) || (fromOut > 0 && toOut < 0))
                kept.push_back(Mix(from, to, fromOut / (fromOut - toOut)));
        }
        polygon = std::move(kept);
    };
    const float end = start + angle; // Angles grow clockwise from the top.
    // With start 0 this keeps the right half. An angle of a quarter turn then keeps what is above
    // the centre, which leaves the upper right quarter.
    keepSide({ -std::cos(start), std::sin(start) });
    keepSide({ std::cos(end), -std::sin(end) });
    return polygon;
}

static void PutSectors(Mesh& mesh, const Piece& piece, Vec2 centre, float start, float angle, uint32_t color)
{
    constexpr float half = std::numbers::pi_v<float>;
    // Two cuts can't leave more than half a turn, so 270 degrees are put as 180 and then 90.
    PutPolygon(mesh, piece, Sector(piece.at, centre, start, std::min(angle, half)), color);
    if (angle > half)
        PutPolygon(mesh, piece, Sector(piece.at, centre, start + half, angle - half), color);
}

// Its rim fades out, so that it looks smooth.
static void PutRounded(Mesh& mesh, const Piece& piece, float radius, uint32_t color)
{
    const Rect& at = piece.at;
    // No more than half of the shorter side, so that the corners never overlap. A huge radius on a
    // square gives a circle.
    radius = std::min({ radius, at.Width() / 2, at.Height() / 2 });
    const float rim = std::min(GlyphSheet::Rim() / 2, radius);
    // A radius of 30 gives 10 steps, so 11 places for each corner and 44 around the shape, each
    // with two points.
    const int steps = std::clamp(int(radius / 3), 3, 24);
    const uint32_t first = uint32_t(mesh.points.size()), count = uint32_t(4 * (steps + 1));
    constexpr Vec2 corners[] { { 1, 1 }, { 1, 0 }, { 0, 0 }, { 0, 1 } }; // clockwise from the top right
    for (int corner = 0; corner < 4; ++corner) {
        const Vec2 side = corners[corner] * 2 - Vec2 { 1, 1 };
        const Vec2 centre = at.At(corners[corner]) - side * radius;
        for (int step = 0; step <= steps; ++step) {
            const float angle = std::numbers::pi_v<float> / 2 * (float(corner) + float(step) / float(steps));
            const Vec2 way { std::sin(angle), std::cos(angle) };
            const Vec2 inner = centre + way * (radius - rim), outer = centre + way * (radius + rim);
            // The inner point has an even number and the outer one, fully transparent, the odd
            // number after it. The triangles below count on this order.
            mesh.points.push_back({ inner, piece.UvAt(inner), color });
            mesh.points.push_back({ outer, piece.UvAt(outer), 0 });
        }
    }
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t next = (i + 1) % count;
        // Two triangles of the rim between this place and the next; the last one joins the first.
        for (const uint32_t corner : { 2 * i, 2 * i + 1, 2 * next + 1, 2 * next + 1, 2 * next, 2 * i })
            mesh.corners.push_back(first + corner);
        // The inside is a fan over the inner points alone, around the first of them.
        if (i >= 2)
            for (const uint32_t corner : { 0u, 2 * (i - 1), 2 * i })
                mesh.corners.push_back(first + corner);
    }
}

// The upper and lower rims of a background go on to the ends of a long phone.
static void PutBeyond(Mesh& mesh, const Piece& background, const Rect& reach, uint32_t color)
{
    const Rect& at = background.at;
    const auto put = [&](float from, float to, float rim) {
        const Vec2 left = background.UvAt({ at.min.x, rim }), right = background.UvAt({ at.max.x, rim });
        mesh.Quad({ { at.min.x, from }, { at.max.x, to } }, { left, right }, color);
    };
    // Both ends of the strip take the same row, one point inside the rim, so that row is stretched
    // outwards.
    put(reach.min.y, at.min.y, at.min.y + 1);
    put(at.max.y, reach.max.y, at.max.y - 1);
}

// ---- Drawing ----

// A thin line would be one pixel thick here and two there: both of its edges are put between pixels.
static bool PutOnPixels(float& low, float& high)
{
    constexpr float least = 1, most = 8;
    const float thick = high - low;
    if (thick < least || thick > most)
        return false;
    // The upper edge follows from the snapped lower one, so equal lines stay equally thick
    // wherever they are. At least one pixel is kept.
    low = GlyphSheet::Snap(low);
    high = low + std::max(GlyphSheet::Snap(thick), 1 / GlyphSheet::pixelsPerPoint);
    return true;
}

void Picture::Draw(Mesh& mesh)
{
    const uint32_t tint = Pack(color);
    Rect area = sprite ? object->Area() : Reach();
    if (sprite.IsMissing()) {
        if (Assets::showsMissing)
            mesh.Quad(area, {}, Pack({ 1, 0, 1, 0.5f }));
        return;
    }
    // Hides the member of the same name from here on. Tiles keep their own size, so they are not
    // fitted to the area.
    const Sprite sprite = isTiled ? this->sprite : this->sprite.Fit(area.Size());
    const Ref<Texture> page = sprite.Page();
    if (sprite && !page) // Its sheet was unloaded.
        return;
    mesh.Use(page);

    const SheetPicture& picture = sprite.Picture();
    Rect uv;
    if (page) {
        uv = sprite.Over(area).uv;
        if (keepsShape) {
            // The smaller factor wins: 100 by 50 in 200 by 200 could grow 2 or 4 times, and
            // becomes 200 by 100 in the middle.
            const Vec2 most = area.Size() / picture.size;
            const Vec2 half = picture.size * std::min(most.x, most.y) / 2;
            area = { area.Centre() - half, area.Centre() + half };
        }
    }
    // Height is tried first; the width is touched only if the height was not put on pixels.
    isOnPixels = !page && !rounding && (PutOnPixels(area.min.y, area.max.y) || PutOnPixels(area.min.x, area.max.x));
    static std::vector<Piece> pieces; // kept for its room
    pieces.clear();
    if (page && picture.IsNinePart()) {
        CutInNine(pieces, area, picture, uv);
    } else if (page && isTiled) {
        Tile(pieces, area, picture, uv);
    } else {
        pieces.push_back(sprite.Over(area));
    }

    const Rect reach = Reach();
    // A picture that keepsShape has made smaller than its object fails this test and gets no
    // strips.
    if (page && pieces.size() == 1 && area == object->Area() && area != reach)
        PutBeyond(mesh, pieces.front(), reach, tint);

    const float part = fill == Fill::Whole ? 1 : std::clamp(filled, 0.f, 1.f);
    // Relies on the two turning ways being the last in Fill.
    const bool isRadial = fill >= Fill::Clockwise && part < 1;
    constexpr float all = 1e9f;
    // So large that the sides left alone cut nothing. FromLeft at 0.25 on an area from 0 to 200
    // moves only the right side, to 50.
    Rect left { { -all, -all }, { all, all } }; // What a linear filling leaves
    if (part < 1 && fill == Fill::FromLeft)
        left.max.x = Mix(area.min.x, area.max.x, part);
    else if (part < 1 && fill == Fill::FromRight)
        left.min.x = Mix(area.max.x, area.min.x, part);
    else if (part < 1 && fill == Fill::FromBottom)
        left.max.y = Mix(area.min.y, area.max.y, part);
    else if (part < 1 && fill == Fill::FromTop)
        left.min.y = Mix(area.max.y, area.min.y, part);
    for (Piece piece : pieces) {
        if (part < 1 && !isRadial)
            piece = Cut(piece, left);
        if (part <= 0 || IsEmpty(piece.at))
            continue;
        if (isRadial) {
            constexpr float turn = 2 * std::numbers::pi_v<float>;
            const float start = fillStart / 360 * turn, angle = part * turn;
            // Sectors always run clockwise, so the other way begins earlier: a quarter from 0
            // covers -90 to 0 degrees, the upper left.
            PutSectors(mesh, piece, area.Centre(), fill == Fill::Clockwise ? start : start - angle, angle, tint);
        } else if (rounding > 0 && pieces.size() == 1) {
            PutRounded(mesh, piece, rounding, tint);
        } else {
            mesh.Quad(piece.at, piece.uv, tint);
        }
    }
}
