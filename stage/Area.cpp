#include "stage/Area.h"
#include "stage/PerRun.h"
#include <numbers>

COMPONENT(Area, Component)

static PerRun<std::vector<Ref<Area>>> areas;

void Area::Enabled() { areas->emplace_back(this); }

void Area::Disabled()
{
    std::erase(*areas, Ref(this));
    for (const Ref<Area>& other : std::exchange(touched, {})) {
        if (!other)
            continue;
        std::erase(other->touched, Ref(this));
        other->onEnd(this);
    }
}

std::vector<Vec2> Area::Outline() const
{
    const Rect whole = object->Area(), area { whole.min + Vec2 { inset, inset }, whole.max - Vec2 { inset, inset } };
    std::vector<Vec2> outline = corners;
    if (isRound) {
        const float radius = std::min(area.Width(), area.Height()) / 2;
        constexpr int sides = 16;
        for (int i = 0; i < sides; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * float(i) / sides;
            outline.push_back(area.Centre() + Vec2 { std::cos(angle), std::sin(angle) } * radius);
        }
    } else if (outline.empty()) {
        outline = { area.min, { area.min.x, area.max.y }, area.max, { area.max.x, area.min.y } };
    }
    for (Vec2& corner : outline)
        corner = object->World() * corner;
    return outline;
}

// Two shapes without dents lie apart when one of their edges has all of the other one beyond it.
static bool LieApart(const std::vector<Vec2>& a, const std::vector<Vec2>& b)
{
    constexpr float slack = 0.01f;
    for (size_t i = 0; i < a.size(); ++i) {
        const Vec2 edge = a[(i + 1) % a.size()] - a[i], across { edge.y, -edge.x };
        const auto reach = [across](const std::vector<Vec2>& shape) {
            Vec2 reach { std::numeric_limits<float>::max(), std::numeric_limits<float>::lowest() };
            for (const Vec2 point : shape) {
                const float way = point.x * across.x + point.y * across.y;
                reach = { std::min(reach.x, way), std::max(reach.y, way) };
            }
            return reach;
        };
        const Vec2 ours = reach(a), theirs = reach(b);
        const float least = slack * across.Length();
        if (theirs.x >= ours.y - least || theirs.y <= ours.x + least)
            return true;
    }
    return false;
}

bool Area::Touches(const Area& other) const
{
    const std::vector<Vec2> ours = Outline(), theirs = other.Outline();
    return !LieApart(ours, theirs) && !LieApart(theirs, ours);
}

void Area::Test()
{
    if (areas->size() < 2)
        return;
    const std::vector<Ref<Area>> now = *areas;
    struct Shape {
        std::vector<Vec2> outline;
        Rect box;
    };
    std::vector<Shape> shapes;
    for (const Ref<Area>& area : now) {
        Shape shape { area->Outline(), {} };
        shape.box = { shape.outline[0], shape.outline[0] };
        for (const Vec2 p : shape.outline)
            shape.box = { { std::min(shape.box.min.x, p.x), std::min(shape.box.min.y, p.y) },
                { std::max(shape.box.max.x, p.x), std::max(shape.box.max.y, p.y) } };
        shapes.push_back(std::move(shape));
    }
    // First look, then tell: a handler that moves a piece changes the next test, not this one.
    struct Change {
        Ref<Area> a, b;
        Event<Ref<Area>> Area::*event;
    };
    std::vector<Change> changes;
    for (size_t i = 0; i < now.size(); ++i) {
        for (size_t j = i + 1; j < now.size(); ++j) {
            const bool touch = shapes[i].box.Overlaps(shapes[j].box) && !LieApart(shapes[i].outline, shapes[j].outline)
                && !LieApart(shapes[j].outline, shapes[i].outline);
            const bool did = std::ranges::find(now[i]->touched, now[j]) != now[i]->touched.end();
            if (touch || did)
                changes.push_back({ now[i], now[j], !did ? &Area::onBegin : touch ? &Area::onStay : &Area::onEnd });
        }
    }
    for (const auto& [a, b, event] : changes) {
        if (!a || !b || !a->IsActive() || !b->IsActive())
            continue; // An earlier handler took it away, and its end was told.
        if (event == &Area::onBegin) {
            a->touched.push_back(b);
            b->touched.push_back(a);
        } else if (event == &Area::onEnd) {
            std::erase(a->touched, b);
            std::erase(b->touched, a);
        }
        ((*a).*event)(b);
        if (a && b)
            ((*b).*event)(a);
    }
}
