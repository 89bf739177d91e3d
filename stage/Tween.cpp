/*
 * Moves values over time, frame by frame. Make and Group take a run from a shared pool and return
 * its name, a place and an age; the functions at the end supply the getters and setters. Run
 * advances the runs that stand in the pool's running list; Seek turns the time into a round and a
 * part of it, and Show eases that part and sets the value, or hands the time on to the parts of a
 * group. Deeds that fall due are gathered in the pool and called after the loop, when the ended
 * runs have been released.
 */
#include "stage/Tween.h"
#include "stage/Clock.h"
#include "stage/Graphic.h"
#include "stage/Group.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include <deque>
#include <numbers>

// ---- Easings ----

namespace {
struct Curve { // the two inner points of a cubic Bézier from (0, 0) to (1, 1)
    float x1, y1, x2, y2;
};
}
// Finds the t at which the curve has this x by halving the interval 16 times, down to 1/65536,
// then returns its y there. This needs an x that never falls along the curve, so x1 and x2 must
// lie from 0 to 1; the y values may lie outside.
static float OnCurve(const Curve& curve, float x)
{
    const auto at = [](float first, float second, float t) {
        return 3 * (1 - t) * (1 - t) * t * first + 3 * (1 - t) * t * t * second + t * t * t;
    };
    float low = 0, high = 1;
    for (int i = 0; i < 16; ++i) {
        const float t = (low + high) / 2;
        (at(curve.x1, curve.x2, t) < x ? low : high) = t;
    }
    return at(curve.y1, curve.y2, (low + high) / 2);
}

// Plays the easing at half size, then the same turned around. With a square and part 0.75 that is
// 1 − 0.5² / 2 = 0.875.
template <class F> static float InAndOut(F in, float part)
{
    return part < 0.5f ? in(part * 2) / 2 : 1 - in(2 - part * 2) / 2;
}

float Eased(Ease ease, float part)
{
    // The ends are returned exactly, past the rounding of curves and cosines: Show compares with 1
    // to set the precise last value.
    if (part <= 0 || part >= 1)
        return std::clamp(part, 0.f, 1.f);
    const auto sine = [](float t) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); };
    const auto square = [](float t) { return t * t; };
    const auto cube = [](float t) { return t * t * t; };
    switch (ease) {
    case Ease::Linear:
        break;
    case Ease::Out: // These five are the design's; content/tokens.json names them too.
        return OnCurve({ 0.22f, 1, 0.36f, 1 }, part);
    case Ease::In:
        return OnCurve({ 0.55f, 0, 0.8f, 0.3f }, part);
    case Ease::InOut:
        return OnCurve({ 0.65f, 0, 0.35f, 1 }, part);
    // With an inner point at y = 1.56 the result rises above 1 before it settles, so setters get
    // values beyond the target.
    case Ease::Pop:
        return OnCurve({ 0.34f, 1.56f, 0.64f, 1 }, part);
    case Ease::Breath:
        return OnCurve({ 0.45f, 0, 0.55f, 1 }, part);
    case Ease::InSine:
        return sine(part);
    case Ease::OutSine:
        return 1 - sine(1 - part);
    case Ease::InOutSine:
        return InAndOut(sine, part);
    case Ease::InQuad:
        return square(part);
    case Ease::OutQuad:
        return 1 - square(1 - part);
    case Ease::InOutQuad:
        return InAndOut(square, part);
    case Ease::InCubic:
        return cube(part);
    case Ease::OutCubic:
        return 1 - cube(1 - part);
    case Ease::InOutCubic:
        return InAndOut(cube, part);
    }
    return part;
}

// ---- One tween, or a group of them ----

struct TweenRun {
    // Age starts at 1 and that of a Tween at 0, so a Tween that was never assigned names no run.
    uint32_t place = 0, age = 1;
    Ref<Thing> owner;
    Tween::Get get;
    Tween::Set set;
    Tween::Value from {}, to {};
    bool isBegun = false; // Knows where it starts from.

    enum Kind : uint8_t { Single, InSequence, AtOnce } kind = Single;
    // Not owned: the runs lie in the pool, and Release gives them back together with their group.
    std::vector<TweenRun*> parts;
    double shown = 0; // how far the parts are

    double once = 0, delay = 0;
    Ease ease = Ease::OutQuad;
    int times = 1;
    bool swings = false, isReal = false, isOver = false;
    double time = -1; // −1: not begun
    long born = 0;

    Ref<Thing> listener;
    std::function<void()> deed;

    int Rounds() const { return swings ? 2 * times : times; } // There and back are two.
    // Swing(3) with a delay of 1 and 2 seconds one way lasts 1 + 2 · 6 = 13. The delay comes once,
    // not before each round.
    double Length() const { return times < 0 ? HUGE_VAL : delay + once * Rounds(); }
    bool IsGone() const
    {
        const auto isGone = [](const TweenRun* part) { return part->IsGone(); };
        // A group has no owner of its own and lasts until the last of its parts is gone. One
        // without parts is gone at once.
        return isOver || (kind == Single ? !owner : std::all_of(parts.begin(), parts.end(), isGone));
    }
    bool IsHeld() const
    {
        return kind == Single ? !isReal && Scene::IsHeld(owner.Get()) : !parts.empty() && parts.front()->IsHeld();
    }
    bool IsSeen() const
    {
        if (kind != Single)
            return std::ranges::any_of(parts, [](const TweenRun* part) { return part->IsSeen(); });
        const auto* component = dynamic_cast<const Component*>(owner.Raw());
        const auto* object = component ? component->object : dynamic_cast<const Object*>(owner.Raw());
        // An owner that belongs to no object counts as seen.
        return !object || object->IsShown();
    }
    void Seek(double now);
    void Show(double part);
    void ShowParts(double now);
    void Rewind();
    void Finish();
    void Release();

    static TweenRun* Of(Tween tween);
    static TweenRun& New(float seconds);
    Tween Name() const;
};

namespace {
struct TweenPool {
    std::deque<TweenRun> all; // They stay where they are while more are made.
    std::vector<TweenRun*> free;
    std::vector<TweenRun*> running; // without the parts of groups
    std::vector<std::pair<Ref<Thing>, std::function<void()>>> ended;
};
}
static PerRun<TweenPool> pool;

TweenRun* TweenRun::Of(Tween tween)
{
    // The place may have been given to a newer run; the age tells them apart, so an old name finds
    // nothing instead of a stranger.
    const bool isThere = tween.place < pool->all.size() && pool->all[tween.place].age == tween.age;
    return isThere ? &pool->all[tween.place] : nullptr;
}

TweenRun& TweenRun::New(float seconds)
{
    if (pool->free.empty()) {
        pool->free.push_back(&pool->all.emplace_back());
        pool->free.back()->place = uint32_t(pool->all.size() - 1);
    }
    TweenRun& run = *pool->free.back();
    pool->free.pop_back();
    pool->running.push_back(&run);
    run.born = Clock::frame;
    run.once = seconds;
    return run;
}

void TweenRun::Release()
{
    for (TweenRun* part : parts)
        part->Release();
    // The reset wipes place and age too, so they are saved first. The higher age makes all names
    // given out before invalid. The parts go first, because the reset also empties their list.
    const uint32_t place = this->place, age = this->age + 1;
    *this = {};
    this->place = place;
    this->age = age;
    pool->free.push_back(this);
}

Tween TweenRun::Name() const
{
    Tween tween;
    tween.place = place;
    tween.age = age;
    return tween;
}

// Brings the run to a time counted from before its delay. It may also go backwards, as when a
// surrounding group swings, so everything is worked out from the time itself and the one before.
void TweenRun::Seek(double now)
{
    const double before = std::exchange(time, now);
    if (now < delay) {
        if (before >= delay) // A group swings back over its beginning.
            Show(0);
        return;
    }
    const double along = now - delay;
    // Dividing by an endless length would give 0 forever, so the parts get the plain time, without
    // easing or rounds.
    if (std::isinf(once)) // A group in which something is endless
        return ShowParts(along);

    // The last round is kept at its very end instead of opening another: with once = 2 and one
    // round, a time of 2 is round 0, part 1, not round 1, part 0. With three rounds, 5 is round 2,
    // part 0.5.
    const auto roundAt = [this](double along) {
        const double round = along <= 0 || once <= 0 ? 0 : std::floor(along / once);
        return times < 0 ? round : std::min(round, Rounds() - 1.0);
    };
    const double round = roundAt(along);
    double part = once <= 0 ? 1 : std::min(along / once - round, 1.0);
    // Odd rounds are the way back.
    if (swings && std::fmod(round, 2) == 1)
        part = 1 - part;
    else if (kind != Single && !swings && round > roundAt(before - delay)) {
        // A frame can step over the end of a round. The parts are first brought to their ends, so
        // that last values are set and deeds fall due, and then put back for the new round.
        ShowParts(once);
        Rewind();
    }
    Show(part);
    // Only the step that crosses the end queues the deed; staying there does not repeat it. A part
    // rewound by its group crosses its end again in the next round, and its deed is called again.
    if (deed && now >= Length() && before < Length())
        pool->ended.emplace_back(listener, deed);
}

void TweenRun::Show(double part)
{
    const float eased = Eased(ease, float(part));
    if (kind != Single)
        return ShowParts(eased * once);
    // The setters hold plain pointers to the owner, so nothing may be called once it is gone.
    if (isOver || !owner)
        return;
    try {
        // Read at the first showing, after the delay, so a tween in a sequence starts from what
        // the one before has left. Later rounds keep this value.
        if (!isBegun)
            from = get();
        isBegun = true;
        Tween::Value value;
        for (size_t i = 0; i < value.size(); ++i)
            value[i] = eased == 1 ? to[i] : Mix(from[i], to[i], eased);
        set(value);
    } catch (...) {
        // A getter or setter that throws ends its tween, or it would throw again each frame.
        isOver = true;
        LogCaught(owner.Raw());
    }
}

// Forwards the first part goes first, backwards the last, so that each finds what its neighbour has left.
void TweenRun::ShowParts(double now)
{
    // Take a sequence of 1 and 2 seconds. At 1.5 the first part stands at its end, 1, and the
    // second at 0.5. Going back to 0.5, the second comes first: it starts at 1, so it would be at
    // −0.5 and is set to 0; then the first goes to 0.5.
    const bool isBack = now < std::exchange(shown, now);
    double start = isBack && kind == InSequence ? once : 0;
    for (size_t i = 0; i < parts.size(); ++i) {
        TweenRun& part = *parts[isBack ? parts.size() - 1 - i : i];
        const double length = part.Length();
        if (isBack && kind == InSequence)
            start -= length;
        const double at = std::min(now - start, length);
        // A part that already stands at its time is left alone, so a finished one does not go on
        // writing its last value. One not yet reached is touched only if it had moved.
        if (at >= 0 ? at != part.time : part.time > 0)
            part.Seek(std::max(at, 0.0));
        if (!isBack && kind == InSequence)
            start += length;
    }
}

void TweenRun::Rewind()
{
    // Last to first: when two parts move the same object, the second began where the first ended,
    // and the first one's start must be what remains.
    for (size_t i = parts.size(); i-- > 0;) {
        parts[i]->Rewind();
        if (parts[i]->isBegun)
            parts[i]->Show(0);
        parts[i]->time = -1;
    }
    shown = 0;
}

void TweenRun::Finish()
{
    if (IsGone())
        return;
    if (times < 0) // An endless one ends its round.
        times = 1;
    Seek(Length());
    isOver = true;
}

// ---- What can be done with one ----

static void Tell(std::vector<std::pair<Ref<Thing>, std::function<void()>>> ended)
{
    // The list was taken out of the pool, so deeds may start or finish tweens, which queue new
    // ones there. The listener is checked right before its call, as an earlier deed may have
    // removed it.
    for (const auto& [listener, deed] : ended) {
        try {
            if (listener)
                deed();
        } catch (...) {
            LogCaught(listener.Raw());
        }
    }
}

bool Tween::AreAny()
{
    return std::ranges::any_of(pool->running, [](const TweenRun* run) { return run->times >= 0 || run->IsSeen(); });
}

void Tween::Run()
{
    std::vector<TweenRun*>& running = pool->running;
    if (running.empty())
        return;
    const float realStep = std::min(Clock::realStep, Clock::longestStep);
    // Tweens that a setter makes are added behind the count and wait for the next frame. Going by
    // index allows the list to grow meanwhile.
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        TweenRun& run = *running[i];
        // A new tween first moves in the frame after it was made. A held one keeps its time and
        // goes on from there.
        if (run.born == Clock::frame || run.IsGone() || run.IsHeld())
            continue;
        const double now = std::max(run.time, 0.0) + (run.isReal ? realStep : Clock::step);
        run.Seek(now > run.Length() - 1e-6 ? run.Length() : now); // Frame times are sums of floats.
        run.isOver |= run.time >= run.Length();
    }
    // Releasing comes before the deeds, so a deed already finds its own tween done. The queue has
    // its own copies of listener and deed, which survive this.
    std::erase_if(running, [](TweenRun* run) { return run->IsGone() && (run->Release(), true); });
    Tell(std::exchange(pool->ended, {}));
}

Tween Tween::Make(const Thing* owner, Get get, Set set, Value to, float seconds)
{
    TweenRun& run = TweenRun::New(seconds);
    run.owner = const_cast<Thing*>(owner);
    run.get = std::move(get);
    run.set = std::move(set);
    run.to = to;
    return run.Name();
}

Tween Tween::Group(std::span<const Tween> parts, bool isSequence)
{
    TweenRun& group = TweenRun::New(0);
    group.kind = isSequence ? TweenRun::InSequence : TweenRun::AtOnce;
    // Otherwise the default easing would bend the time of all the parts.
    group.ease = Ease::Linear;
    for (const Tween& tween : parts) {
        TweenRun* part = TweenRun::Of(tween);
        // Taken off the running list, a part moves only through its group. A tween given twice is
        // found there just once, so the second mention is skipped.
        if (!part || std::erase(pool->running, part) == 0)
            continue; // It has ended, or is a part of another group.
        group.parts.push_back(part);
        // The length is fixed here, so delays and repeats of the parts have to be set before they
        // are grouped.
        group.once = isSequence ? group.once + part->Length() : std::max(group.once, part->Length());
    }
    return group.Name();
}

Tween Tween::With(Ease ease) const
{
    if (TweenRun* run = TweenRun::Of(*this))
        run->ease = ease;
    return *this;
}

Tween Tween::After(float seconds) const
{
    if (TweenRun* run = TweenRun::Of(*this))
        run->delay = seconds;
    return *this;
}

Tween Tween::Repeat(int times) const
{
    if (TweenRun* run = TweenRun::Of(*this))
        run->times = times;
    return *this;
}

Tween Tween::Swing(int times) const
{
    if (TweenRun* run = TweenRun::Of(*this)) {
        run->times = times;
        run->swings = true;
    }
    return *this;
}

Tween Tween::InRealTime() const
{
    if (TweenRun* run = TweenRun::Of(*this))
        run->isReal = true;
    return *this;
}

Tween Tween::StartAt(Value value) const
{
    if (TweenRun* run = TweenRun::Of(*this); run && run->kind == TweenRun::Single) {
        run->from = value;
        run->isBegun = true;
        // Sets the value now, even if a delay is still to come. As the start is known from here
        // on, the getter is not called.
        run->Show(0);
    }
    return *this;
}

Tween Tween::Then(Thing* owner, std::function<void()> deed) const
{
    if (TweenRun* run = TweenRun::Of(*this)) {
        // There is room for one deed: a second Then replaces the first.
        run->listener = owner;
        run->deed = std::move(deed);
    }
    return *this;
}

bool Tween::IsDone() const
{
    const TweenRun* run = TweenRun::Of(*this);
    return !run || run->IsGone() || run->time >= run->Length();
}

void Tween::Stop() const
{
    // Only marks it; the next Run takes it off the list and releases it.
    if (TweenRun* run = TweenRun::Of(*this))
        run->isOver = true;
}

void Tween::Finish() const
{
    TweenRun* run = TweenRun::Of(*this);
    if (!run)
        return;
    // Deeds already waiting are set aside and put back before the call, so that only those of this
    // tween run here and the others keep their turn.
    auto others = std::exchange(pool->ended, {});
    run->Finish();
    Tell(std::exchange(pool->ended, std::move(others)));
}

template <class F> static void ForAllOf(const Object& object, const std::vector<TweenRun*>& runs, F&& call)
{
    // Goes through a copy, since a deed called by Finish may start tweens and so change the list.
    // Groups have no owner and are not matched themselves, but their parts are; the other parts
    // keep their timing.
    for (TweenRun* run : std::vector(runs)) {
        const Thing* owner = run->owner.Raw();
        const auto* component = dynamic_cast<const Component*>(owner);
        if (owner && (owner == &object || (component && component->object == &object)))
            call(run->Name());
        ForAllOf(object, run->parts, call);
    }
}
void Tween::StopAll(const Object& object)
{
    ForAllOf(object, pool->running, [](Tween tween) { tween.Stop(); });
}
void Tween::FinishAll(const Object& object)
{
    ForAllOf(object, pool->running, [](Tween tween) { tween.Finish(); });
}

// ---- What can change ----

template <class T, class O, class Get, class Set>
static Tween Change(const Ref<O>& owner, Get get, Set set, T to, float seconds)
{
    O* it = &*owner; // It is there whenever these are called.
    // The type of the target decides how many numbers are used, and what the getter returns is
    // converted to it.
    return Tween::Make(
        it, [it, get] { return Tween::ToValue<T>(std::invoke(get, *it)); },
        [it, set](const Tween::Value& value) { std::invoke(set, *it, Tween::As<T>(value)); }, Tween::ToValue(to),
        seconds);
}

Tween MoveTo(ObjectOf piece, Vec2 at, float seconds)
{
    return Change(piece.object, &Object::At, &Object::SetAt, at, seconds);
}
Tween MoveLocalTo(ObjectOf piece, Vec3 at, float seconds)
{
    return Change(piece.object, &Object::LocalAt, &Object::SetLocalAt, at, seconds);
}
Tween MoveWorldTo(ObjectOf piece, Vec3 at, float seconds)
{
    return Change(piece.object, &Object::WorldAt, &Object::SetWorldAt, at, seconds);
}
Tween SizeTo(ObjectOf piece, Vec2 size, float seconds)
{
    return Change(piece.object, &Object::Size, &Object::SetSize, size, seconds);
}
Tween ScaleTo(ObjectOf piece, Vec3 scale, float seconds)
{
    const auto set = [](Object& object, Vec3 scale) { object.SetScale(scale); };
    return Change(piece.object, &Object::Scale, set, scale, seconds);
}
// The numbers are mixed as they are, without looking for the shorter way: from 350 to 10 it turns
// back by 340, to 370 on by 20.
Tween TurnTo(ObjectOf piece, Vec3 angles, float seconds)
{
    return Change(piece.object, &Object::Angles, &Object::SetAngles, angles, seconds);
}
Tween TurnTo(ObjectOf piece, float angle, float seconds)
{
    const auto get = [](const Object& object) { return object.Angles().z; };
    return Change(piece.object, get, &Object::SetAngle, angle, seconds);
}
Tween TintTo(Ref<Graphic> graphic, Color color, float seconds)
{
    return Change(graphic, &Graphic::color, &Graphic::SetColor, color, seconds);
}
Tween FadeTo(ObjectOf piece, float opacity, float seconds)
{
    Ref<Group> group = piece.object->Find<Group>();
    // The group is added right away, even if the fade has a delay. It is also the owner, so the
    // fade ends with it.
    if (!group)
        group = piece.object->Add<Group>();
    return Change(group, &Group::Opacity, &Group::SetOpacity, opacity, seconds);
}

// ---- A smooth way through points ----

namespace {
struct Way {
    static constexpr int steps = 10; // of each piece between two points
    std::vector<Vec2> points, samples;
    std::vector<float> lengths; // of the way up to each sample

    void Begin(Vec2 from)
    {
        // A path that already begins where the object stands gets no double first point, which
        // would be a piece without length.
        if (points.empty() || points.front() != from)
            points.insert(points.begin(), from);
        samples = { from };
        lengths = { 0 };
        for (int i = 0; i + 1 < std::ssize(points); ++i)
            for (int step = 1; step <= steps; ++step) {
                samples.push_back(Between(i, float(step) / steps));
                lengths.push_back(lengths.back() + (samples.back() - samples[samples.size() - 2]).Length());
            }
    }
    Vec2 Between(int i, float t) const // Catmull–Rom; beyond its ends the way goes on as it was.
    {
        const int last = int(points.size()) - 1;
        const Vec2 b = points[i], c = points[i + 1];
        // At either end the missing neighbour is the mirror image of the next point: for b = 0 and
        // c = 10, a is −10.
        const Vec2 a = i > 0 ? points[i - 1] : b * 2 - c, d = i + 1 < last ? points[i + 2] : c * 2 - b;
        return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t))
            / 2;
    }
    Vec2 At(float part) const // at an even speed
    {
        const float along = part * lengths.back();
        // The search leaves out the first and last entry, so there is a sample on both sides even
        // at the very end or beyond it. With pieces of 1 and 3, part 0.5 is 2 along, a third into
        // the second piece.
        const auto next = std::upper_bound(lengths.begin() + 1, lengths.end() - 1, along) - lengths.begin();
        const float length = lengths[next] - lengths[next - 1];
        return Mix(samples[next - 1], samples[next], length > 0 ? (along - lengths[next - 1]) / length : 1);
    }
};
}

Tween MoveAlong(ObjectOf piece, std::vector<Vec2> points, float seconds)
{
    const auto show = [object = &*piece.object, way = Way { std::move(points) }](float part) mutable {
        // Built at the first showing, so it starts where the object is after the delay; repeats
        // use the same way. If no point differs from that place, nothing moves.
        if (way.samples.empty())
            way.Begin(object->At());
        if (way.samples.size() > 1)
            object->SetAt(part == 1 ? way.points.back() : way.At(part));
    };
    return Animate(&*piece.object, 0.f, 1.f, seconds, show);
}
