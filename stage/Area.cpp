/*
 * Finds out which enabled areas touch and tells both of a pair when that begins, stays or ends.
 * Test takes the outlines of all of them, compares every pair and notes the changes, and only then
 * raises the events. What touches is remembered in the touched lists of both areas, so a change to
 * one list needs the same change to the other; Disabled does this for an area that leaves.
 */
#include "stage/Area.h"
#include "stage/PerRun.h"
#include <numbers>

COMPONENT(TouchShape, Component)
COMPONENT(Area, TouchShape)

static PerRun<std::vector<Ref<Area>>> areas;

namespace {
// What one test needs. It is kept for the next one, so that areas at rest ask the system for nothing.
struct Contacts {
    struct Shape {
        Ref<Area> area;
        std::vector<Vec2> outline;
        Rect box;
    };
    struct Change {
        Ref<Area> a, b;
        Event<Ref<Area>> Area::*event;
    };
    std::vector<Shape> shapes;
    std::vector<Change> changes;
};
}
static PerRun<Contacts> contacts;

void Area::Enabled() { areas->emplace_back(this); }

void Area::Disabled()
{
    std::erase(*areas, Ref(this));
    // Emptied before anyone is told, so that a handler finds no pair left here and the loop walks
    // a list of its own. Only the other side hears of the end.
    for (const Ref<Area>& other : std::exchange(touched, {})) {
        if (!other)
            continue;
        std::erase(other->touched, Ref(this));
        other->onEnd(this);
    }
}

void TouchShape::Outline(std::vector<Vec2>& outline) const
{
    const Rect whole = object->Area(), area { whole.min + Vec2 { inset, inset }, whole.max - Vec2 { inset, inset } };
    outline = corners;
    if (isRound) {
        constexpr int sides = 16; // each of which touches the circle
        constexpr float turn = 2 * std::numbers::pi_v<float> / sides;
        // The corners lie outside the circle so that the middle of each side touches it: a radius
        // of 10 puts them at 10 / cos(11.25 degrees), about 10.2.
        const float radius = std::min(area.Width(), area.Height()) / 2, corner = radius / std::cos(turn / 2);
        const Vec2 straight = area.Size() / 2 - Vec2 { radius, radius }; // from the middle to where an end begins
        for (int i = 0; i < sides; ++i) {
            const float angle = turn * (float(i) + 0.5f);
            const Vec2 way { std::cos(angle), std::sin(angle) };
            // The half step in the angle keeps both parts of way off zero, so each corner clearly
            // belongs to one end. For 100 by 40 the radius is 20 and straight is (30, 0): eight
            // corners move 30 to the right and eight to the left.
            const Vec2 end { std::copysign(straight.x, way.x), std::copysign(straight.y, way.y) };
            outline.push_back(area.Centre() + end + way * corner);
        }
    } else if (outline.empty()) {
        outline = { area.min, { area.min.x, area.max.y }, area.max, { area.max.x, area.min.y } };
    }
    for (Vec2& corner : outline)
        corner = object->World() * corner;
}

Rect BoxAround(const std::vector<Vec2>& outline)
{
    // Starts from the first corner, so the outline must have one.
    Rect box { outline[0], outline[0] };
    for (const Vec2 p : outline)
        box = { { std::min(box.min.x, p.x), std::min(box.min.y, p.y) },
            { std::max(box.max.x, p.x), std::max(box.max.y, p.y) } };
    return box;
}

// Two shapes without dents lie apart when one of their edges has all of the other one beyond it.
static bool LieApart(const std::vector<Vec2>& a, const std::vector<Vec2>& b)
{
    constexpr float slack = 0.01f;
    bool isNothing = true; // shrunk to a point
    for (size_t i = 0; i < a.size(); ++i) {
        const Vec2 edge = a[(i + 1) % a.size()] - a[i], across { edge.y, -edge.x };
        if (edge == Vec2()) // A closed outline names its first corner twice.
            continue;
        isNothing = false;
        const auto reach = [across](const std::vector<Vec2>& shape) {
            Vec2 reach { std::numeric_limits<float>::max(), std::numeric_limits<float>::lowest() };
            for (const Vec2 point : shape) {
                const float way = point.x * across.x + point.y * across.y;
                reach = { std::min(reach.x, way), std::max(reach.y, way) };
            }
            return reach;
        };
        const Vec2 ours = reach(a), theirs = reach(b);
        // across is as long as the edge, which stretches both reaches by that length; slack has to
        // grow with it to remain 0.01 in the world.
        const float least = slack * across.Length();
        if (theirs.x >= ours.y - least || theirs.y <= ours.x + least)
            return true;
    }
    return isNothing;
}

bool Area::Touches(const Area& other) const
{
    std::vector<Vec2> ours, theirs;
    Outline(ours);
    other.Outline(theirs);
    // Each call tries only the edges of its first shape, so both orders are needed.
    return !LieApart(ours, theirs) && !LieApart(theirs, ours);
}

void Area::Test()
{
    if (areas->size() < 2)
        return;
    std::vector<Contacts::Shape>& shapes = contacts->shapes;
    shapes.resize(areas->size());
    for (size_t i = 0; i < shapes.size(); ++i) {
        auto& [area, outline, box] = shapes[i];
        area = (*areas)[i];
        area->Outline(outline);
        box = BoxAround(outline);
    }
    // First look, then tell: a handler that moves a piece changes the next test, not this one.
    std::vector<Contacts::Change>& changes = contacts->changes;
    changes.clear();
    for (size_t i = 0; i < shapes.size(); ++i) {
        for (size_t j = i + 1; j < shapes.size(); ++j) {
            const Contacts::Shape &a = shapes[i], &b = shapes[j];
            const bool touch =
                a.box.Overlaps(b.box) && !LieApart(a.outline, b.outline) && !LieApart(b.outline, a.outline);
            const std::vector<Ref<Area>>& touched = a.area->touched;
            const bool did = std::ranges::find(touched, b.area) != touched.end();
            // A pair that touched before is noted even if it no longer does, or its end would not
            // be told.
            if (touch || did)
                changes.push_back({ a.area, b.area, !did ? &Area::onBegin : touch ? &Area::onStay : &Area::onEnd });
        }
    }
    for (const auto& [a, b, event] : changes) {
        if (!a || !b || !a->IsActive() || !b->IsActive())
            continue; // An earlier handler took it away, and its end was told.
        // The lists change before the handlers run, so that a handler which switches an area off
        // has Disabled find this pair as it now stands.
        if (event == &Area::onBegin) {
            a->touched.push_back(b);
            b->touched.push_back(a);
        } else if (event == &Area::onEnd) {
            std::erase(a->touched, b);
            std::erase(b->touched, a);
        }
        ((*a).*event)(b);
        // The first handler may have destroyed either of them.
        if (a && b)
            ((*b).*event)(a);
    }
}
