/*
 * Turns up to six values into the corners of a hexagon and has the CustomImage beside it redraw
 * them. Both Init methods bring their values into the order of the corners with InOrder, and Draw
 * places each along its direction. An empty list leaves the former shape as it is.
 */
#include "pages/charts/AbilityChart.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "widgets/ShapedImages.h"
#include <array>

COMPONENT(BrainCreater, Component)

static constexpr size_t sides = 6;
// From the upper right with the clock
static constexpr float root3 = 1.7320508f;
// Each has the length 2, so a value of 1 at an imgScale of 0.23 lies 0.46 from the centre.
static constexpr Vec2 ways[sides] { { root3, 1 }, { root3, -1 }, { 0, -2 }, { -root3, -1 }, { -root3, 1 }, { 0, 2 } };

template <class ValueAt> static std::array<float, sides> InOrder(const size_t (&order)[sides], size_t count, ValueAt at)
{
    std::array<float, sides> values {}; // What is missing counts as 0.
    for (size_t i = 0; i < sides; ++i)
        if (order[i] < count)
            values[i] = at(order[i]);
    return values;
}

void BrainCreater::InitBrain(std::span<const protocol::TaskAbilityProgress> list, bool isAbilityValuse, float scale)
{
    HOTFIX(std::vector(list.begin(), list.end()), isAbilityValuse, scale);
    if (list.empty())
        return;
    // The upper right corner shows list[1], the next one list[0]. With four entries, the corners
    // for 5 and 4 get 0.
    Draw(InOrder({ 1, 0, 2, 5, 3, 4 }, list.size(),
             [&](size_t i) { return isAbilityValuse ? list[i].upvalue() : list[i].value(); }),
        scale, scale > 0);
}

void BrainCreater::InitEvaBrain(std::span<const float> values, float scale)
{
    HOTFIX(std::vector(values.begin(), values.end()), scale);
    if (!values.empty())
        Draw(InOrder({ 0, 2, 1, 4, 3, 5 }, values.size(), [&](size_t i) { return values[i]; }), scale, false);
}

void BrainCreater::Draw(std::span<const float> values, float scale, bool hasBorder)
{
    const Ref<CustomImage> image = object->Find<CustomImage>();
    std::vector<Vec2>& points = image->allPoints;
    points.clear();
    for (size_t i = 0; i < sides; ++i)
        points.push_back(ways[i] * ((values[i] + scale) * imgScale));
    // The points already contain scale here; the border pushes them out further in the same
    // directions.
    if (hasBorder) {
        const std::vector<float> border = MultiBorderLenght(points, scale);
        for (size_t i = 0; i < sides; ++i)
            points[i] += ways[i] * border[i];
    }
    image->Redraw();
}

std::vector<float> BrainCreater::MultiBorderLenght(std::span<const Vec2> points, float width)
{
    HOTFIX_STATIC(std::vector(points.begin(), points.end()), width);
    std::vector<float> lengths;
    for (size_t i = 0; i < points.size(); ++i) { // of the edge that ends here
        const float before = points[(i + points.size() - 1) % points.size()].Length(), here = points[i].Length();
        // The factors are close to cos 60° and sin 60°, the angle between neighbouring corners. If
        // both lengths are equal, aside is about 0.433 of the width and the result about 1.09 of
        // it. A corner before at the centre would mean a division by 0, so the plain width is
        // used.
        const float aside = before > 0 ? (here - 0.49999997f * before) * width / before * 0.86602545f : 0;
        lengths.push_back(std::sqrt(width * width + aside * aside));
    }
    return lengths;
}
