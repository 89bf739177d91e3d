#include "stage/Body.h"
#include "stage/Clock.h"
#include "stage/PerRun.h"

COMPONENT(Solid, TouchShape)
COMPONENT(Body, Area)

static PerRun<std::vector<Ref<Solid>>> solids;

void Solid::Enabled() { solids->emplace_back(this); }
void Solid::Disabled() { std::erase(*solids, Ref(this)); }

// ---- When a moving shape meets one at rest ----

// A body rests this far from a wall, and may be as deep in it: numbers are round, and walls of many pieces have seams.
static constexpr float slack = 0.05f;

namespace {
struct Meeting {
    float part;  // of the way; below 0: they overlap already
    Vec2 normal; // away from the one at rest
    float depth; // how far they overlap, along the normal
};
}

static float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

static float Least(const std::vector<Vec2>& outline, Vec2 along)
{
    float least = INFINITY;
    for (const Vec2 point : outline)
        least = std::min(least, Dot(point, along));
    return least;
}

// Two shapes without dents lie apart as long as they do so across one of their edges: they meet when the last of these
// gaps closes, if none has opened before.
static std::optional<Meeting> Meet(const std::vector<Vec2>& moving, const std::vector<Vec2>& still, Vec2 way)
{
    float closes = -INFINITY, opens = INFINITY, widest = -INFINITY;
    Vec2 normal, shortest;
    for (const std::vector<Vec2>* shape : { &moving, &still }) {
        for (size_t i = 0; i < shape->size(); ++i) {
            const Vec2 edge = (*shape)[(i + 1) % shape->size()] - (*shape)[i];
            if (edge == Vec2()) // A closed outline names its first corner twice.
                continue;
            const Vec2 across = Vec2 { edge.y, -edge.x } / edge.Length();
            for (const Vec2 out : { across, -across }) {
                const float gap = Least(moving, out) + Least(still, -out) + slack, speed = -Dot(way, out);
                if (gap > widest) {
                    widest = gap;
                    shortest = out;
                }
                if (gap < 0) {
                    if (speed < 0)
                        opens = std::min(opens, gap / speed);
                    continue;
                }
                if (speed <= 0)
                    return {};
                if (gap / speed > closes) {
                    closes = gap / speed;
                    normal = out;
                }
            }
        }
    }
    if (widest < 0)
        return Meeting { -1, shortest, -widest };
    if (closes > 1 || closes > opens)
        return {};
    return Meeting { closes, normal, 0 };
}

// ---- Moving ----

Vec2 Body::At() const { return object->WorldAt().Flat(); }

void Body::MoveTo(Vec2 world) { Go(world - At()); }

void Body::Step()
{
    ++step;
    Go(speed * Clock::fixedStep);
}

void Body::Go(Vec2 way)
{
    std::vector<Vec2> outline, wall;
    Outline(outline);
    const float far = way.Length() + 1;
    const Rect box = BoxAround(outline), reach { box.min - Vec2 { far, far }, box.max + Vec2 { far, far } };
    std::vector<std::pair<Ref<Solid>, std::vector<Vec2>>> walls;
    for (const Ref<Solid>& solid : *solids) {
        solid->Outline(wall);
        if (BoxAround(wall).Overlaps(reach))
            walls.emplace_back(solid, wall);
    }

    const Vec2 wanted = way;
    Vec2 gone;
    std::vector<Ref<Solid>> bumped;
    const auto go = [&](Vec2 by) {
        gone += by;
        for (Vec2& corner : outline)
            corner += by;
    };
    constexpr int turns = 8; // in one step, from wall to wall
    for (int i = 0; i < turns; ++i) {
        std::optional<Meeting> first;
        Ref<Solid> against;
        for (const auto& [solid, wall] : walls) {
            const std::optional<Meeting> meeting = Meet(outline, wall, way);
            if (!meeting || (first && first->part <= meeting->part))
                continue;
            first = meeting;
            against = solid;
        }
        if (!first) {
            go(way);
            break;
        }
        bumped.push_back(against);
        if (first->part < 0) { // A wall was moved onto it.
            go(first->normal * (first->depth + slack));
            continue;
        }
        const float into = -Dot(way, first->normal);
        const float part = std::max(0.f, first->part - 2 * slack / into);
        go(way * part);
        way = (way + first->normal * into) * (1 - part);
        speed += first->normal * std::max(0.f, -Dot(speed, first->normal));
        if (Dot(way, wanted) <= 0) // a corner
            break;
    }
    if (gone != Vec2())
        object->SetWorldAt(object->WorldAt() + Vec3(gone));
    Bump(bumped);
}

void Body::Bump(const std::vector<Ref<Solid>>& bumped)
{
    std::erase_if(leaning, [this](const Leaning& one) { return !one.on || one.step < step - 1; });
    std::vector<Ref<Solid>> fresh;
    for (const Ref<Solid>& solid : bumped) {
        const auto known = std::ranges::find(leaning, solid, &Leaning::on);
        if (known != leaning.end()) {
            known->step = step;
            continue;
        }
        leaning.push_back({ solid, step });
        fresh.push_back(solid);
    }
    for (const Ref<Solid>& solid : fresh)
        if (solid)
            onBump(solid);
}
