/*
 * Builds the meshes of pictures that are not rectangles. The circle, the rounded rectangle and the
 * custom shape make a rim of points told from the centre and give it to DrawFan(), which cuts it
 * to the wanted part, adds the centre and joins them as triangles. BrokenLineImage instead makes
 * its own strip between a line and the bottom edge, and HeightAt() reads the same points.
 */
#include "widgets/ShapedImages.h"
#include "stage/HotFix.h"
#include "stage/Object.h"
#include <numbers>

COMPONENT(CircleImage, Picture)
COMPONENT(RoundRectangleImage, Picture)
COMPONENT(CustomImage, Picture)
COMPONENT(BrokenLineImage, Picture)

static Vec2 Direction(float angle) { return { std::cos(angle), std::sin(angle) }; }

// Triangles around the centre, which lie between the points of a rim; these are told from the centre.
static void DrawFan(Picture& picture, Mesh& mesh, std::vector<Vec2> rim, float part = 1)
{
    const Rect area = picture.object->Area();
    const Sprite sprite = picture.GetSprite().Fit(area.Size());
    if (sprite && !sprite.Page())
        return picture.Picture::Draw(mesh); // It knows how to show what is missing.

    const Piece seen = sprite.Over(area);
    const auto add = [&, color = Pack(picture.color)](Vec2 way) {
        Vec2 at = area.Centre() + way; // Where the sprite is empty, nothing was kept of it.
        at = { std::clamp(at.x, seen.at.min.x, seen.at.max.x), std::clamp(at.y, seen.at.min.y, seen.at.max.y) };
        mesh.points.push_back({ at, seen.UvAt(at), color });
    };
    // The part is a count of rim points, rounded down: 0.25 of 40 leaves the first 10.
    rim.resize(size_t(float(rim.size()) * std::clamp(part, 0.f, 1.f)));
    if (rim.size() < 2)
        return;
    mesh.Use(sprite.Page());
    // The centre is point 0, so the rim has the numbers 1 to count.
    add({});
    for (const Vec2 way : rim)
        add(way);
    const uint32_t count = uint32_t(rim.size());
    for (uint32_t i = 1; i < count; ++i)
        mesh.corners.insert(mesh.corners.end(), { i, 0, i + 1 });
    // A cut fan is open, so its outline includes the centre; a full one gets a closing triangle
    // and softens its rim alone.
    if (part < 1)
        return mesh.Soften(0, count + 1);
    mesh.corners.insert(mesh.corners.end(), { count, 0, 1 });
    mesh.Soften(1, count);
}

void CircleImage::Draw(Mesh& mesh)
{
    const Vec2 size = object->Area().Size();
    std::vector<Vec2> rim;
    for (int i = 0; i < segements; ++i)
        rim.push_back(
            Direction(float(i) * 2 * std::numbers::pi_v<float> / float(segements)) * (std::min(size.x, size.y) / 2));
    DrawFan(*this, mesh, std::move(rim), fillPercent);
}

void RoundRectangleImage::Draw(Mesh& mesh)
{
    const Vec2 half = object->Area().Size() / 2;
    const float radius = std::clamp(float(roundRectangleRadius), 0.f, std::min(half.x, half.y));
    constexpr Vec2 sides[] { { 1, 1 }, { -1, 1 }, { -1, -1 }, { 1, -1 } };
    std::vector<Vec2> rim;
    for (int corner = 0; corner < 4; ++corner)
        for (int i = 0; i <= segements; ++i) {
            // This is in quarter turns: corner 1 halfway along is 1.5, or 135 degrees. The max()
            // avoids a division by zero when segements is 0.
            const float quarters = float(corner) + float(i) / float(std::max(segements, 1));
            rim.push_back(sides[corner] * (half - Vec2 { radius, radius })
                + Direction(quarters * std::numbers::pi_v<float> / 2) * radius);
        }
    DrawFan(*this, mesh, std::move(rim), fillPercent);
}

void CustomImage::Draw(Mesh& mesh)
{
    if (allPoints.empty())
        return Picture::Draw(mesh);
    std::vector<Vec2> rim;
    for (const Vec2 point : allPoints)
        rim.push_back(point * object->Area().Size());
    DrawFan(*this, mesh, std::move(rim));
}

void BrokenLineImage::Draw(Mesh& mesh)
{
    if (allPoints.empty())
        return Picture::Draw(mesh);
    if (allPoints.size() < 4 || width <= 0 || height <= 0)
        return;
    const Rect area = object->Area();
    const Sprite sprite = GetSprite().Fit(area.Size());
    const Piece seen = sprite.Over(area);
    mesh.Use(sprite.Page());
    const auto add = [&](Vec2 point) {
        const Vec2 at = area.min + area.Size() * Vec2 { point.x / width, point.y / height };
        mesh.points.push_back({ at, seen.UvAt(at), Pack(color) });
    };
    const uint32_t count = uint32_t(allPoints.size());
    for (const Vec2 point : allPoints)
        add(point);
    for (uint32_t i = 2; i + 2 < count; ++i) // their feet; the outer ones are there
        add({ allPoints[i].x, 0 });
    // The outer points of the line use the two corners as feet. With 6 points the new feet are 6
    // and 7, under points 2 and 3, while 1 stands on 0 and 4 on 5.
    const auto foot = [&](uint32_t i) { return i == 1 ? 0 : i + 2 == count ? count - 1 : count + i - 2; };
    for (uint32_t i = 1; i + 2 < count; ++i)
        for (const uint32_t corner : { i, i + 1, foot(i), foot(i), i + 1, foot(i + 1) })
            mesh.corners.push_back(corner);
    mesh.Soften(0, count, -1);
}

float BrokenLineImage::HeightAt(float x) const
{
    HOTFIX(x);
    x *= width;
    // The first and last points are corners, not parts of the line. With a line from {0, 10} to
    // {100, 30}, width 100 and height 50, x 0.5 becomes 50 and gives 20 / 50 = 0.4. Left of the
    // line its first height counts, and right of it the result is 0.
    for (size_t i = 1; i + 2 < allPoints.size(); ++i)
        if (const Vec2 from = allPoints[i], to = allPoints[i + 1]; x <= to.x)
            return std::lerp(from.y, to.y, std::clamp((x - from.x) / (to.x - from.x), 0.f, 1.f)) / height;
    return 0;
}
