#include "stage/ScrollView.h"
#include "stage/Input.h"
#include "stage/Scene.h"

COMPONENT(ScrollView, Component)

void ScrollView::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onDragStart.Add<&ScrollView::OnDragStart>(this);
    touch->onDrag.Add<&ScrollView::OnDrag>(this);
    touch->onDragEnd.Add<&ScrollView::OnDragEnd>(this);
    last = content ? content->LocalAt().Flat() : Vec2();
}

void ScrollView::Disabled()
{
    const int held = std::exchange(finger, -1);
    if (const Ref<ScrollView> other = std::exchange(outer, nullptr); other && held >= 0)
        other->OnDragEnd({ .finger = held });
    isDragged = false;
    Stop();
}

void ScrollView::SetFree(bool free)
{
    isFree = free;
    if (!free)
        Disabled();
}

// ---- Where the content lies ----

Rect ScrollView::ContentArea() const
{
    const Vec2 at = content->LocalAt().Flat(), scale = content->Scale().Flat();
    const Rect& area = content->Area();
    return { at + area.min * scale, at + area.max * scale };
}

Vec2 ScrollView::Overhang() const
{
    const Rect view = object->Area(), area = ContentArea();
    const auto missing = [](float viewMin, float viewMax, float min, float max, bool fromStart) {
        if (max - min <= viewMax - viewMin) // It all fits: it stays at its beginning.
            return fromStart ? viewMin - min : viewMax - max;
        return min > viewMin ? viewMin - min : max < viewMax ? viewMax - max : 0;
    };
    const Vec2 way { missing(view.min.x, view.max.x, area.min.x, area.max.x, true),
        missing(view.min.y, view.max.y, area.min.y, area.max.y, false) };
    const auto round = [](float points) { return std::abs(points) < 0.5f ? 0 : points; };
    return { goesAcross ? round(way.x) : 0, goesUpright ? round(way.y) : 0 };
}

Vec2 ScrollView::Part() const
{
    const Rect view = object->Area(), area = ContentArea();
    const Vec2 room = area.Size() - view.Size(), way = view.min - area.min;
    const auto part = [](float way, float room, float otherwise) {
        if (room < 0.5f)
            return otherwise;
        return std::abs(way) < 0.5f ? 0 : std::abs(way - room) < 0.5f ? 1 : way / room;
    };
    return { part(way.x, room.x, 0), part(way.y, room.y, 1) };
}

void ScrollView::SetPart(Vec2 part)
{
    const Rect view = object->Area(), area = ContentArea();
    const Vec2 room = area.Size() - view.Size();
    Vec2 way = view.min - area.min - room * part;
    MoveBy({ goesAcross && room.x > 0 ? way.x : 0, goesUpright && room.y > 0 ? way.y : 0 });
    Stop();
}

void ScrollView::MoveBy(Vec2 way)
{
    if (way == Vec2())
        return;
    content->SetAt(content->At() + way);
}

// ---- Moving ----

bool ScrollView::Catch()
{
    constexpr float aimed = 100; // points a second: what moves slower can be aimed at
    const bool wasFlung = IsActive() && !isDragged && velocity.Length() > aimed;
    Stop();
    return wasFlung;
}

Vec2 ScrollView::Following(Vec2 way) const
{
    const Ref<ScrollView> around = goesAcross && goesUpright ? nullptr : Outer();
    const Vec2 rest = around ? around->Following(way) : Vec2();
    return { goesAcross ? way.x : rest.x, goesUpright ? way.y : rest.y };
}

void ScrollView::OnDragStart(const TouchEvent& event)
{
    if (finger >= 0 || !IsActive())
        return;
    finger = event.finger;
    const Vec2 way = event.at - event.pressedAt;
    const bool isAcross = std::abs(way.x) >= std::abs(way.y);
    outer = (isAcross ? goesAcross : goesUpright) ? nullptr : Outer();
    if (outer)
        return outer->OnDragStart(event);
    if (!isFree)
        return;
    isDragged = true;
    velocity = {};
    onStart(event);
}

Ref<ScrollView> ScrollView::Outer() const
{
    return object->Parent() ? object->Parent()->FindAbove<ScrollView>() : nullptr;
}

void ScrollView::OnDrag(const TouchEvent& event)
{
    if (event.finger != finger)
        return;
    if (outer)
        return outer->OnDrag(event);
    if (!isDragged || !content) // A page may fill its list anew under the finger.
        return;
    const Matrix& world = object->World();
    const Vec2 scale { world.x.Length(), world.y.Length() };
    const Vec2 way = event.moved / scale;
    Pull({ goesAcross ? way.x : 0, goesUpright ? way.y : 0 });
}

void ScrollView::Pull(Vec2 way)
{
    if (stretches) { // The further it is pulled out, the harder it goes.
        const Vec2 beyond = Overhang(), view = object->Area().Size();
        const auto resist = [](float way, float beyond, float view) {
            return way * beyond < 0 ? way * 0.55f * std::max(0.f, 1 - std::abs(beyond) / view) : way;
        };
        way = { resist(way.x, beyond.x, view.x), resist(way.y, beyond.y, view.y) };
    }
    MoveBy(way);
    if (!stretches)
        MoveBy(Overhang());
}

void ScrollView::OnDragEnd(const TouchEvent& event)
{
    if (event.finger != finger)
        return;
    finger = -1;
    if (const Ref<ScrollView> other = std::exchange(outer, nullptr))
        return other->OnDragEnd(event);
    if (!isDragged)
        return;
    isDragged = false;
    if (!slides)
        velocity = {};
    onEnd(event);
}

void ScrollView::AfterUpdate()
{
    if (!content)
        return;
    const float step = Clock::realStep;
    if (isDragged) {
        // Smoothed, so that the last small tremble does not decide the fling.
        const Vec2 now = (content->LocalAt().Flat() - last) / std::max(step, 0.001f);
        velocity = Mix(velocity, now, std::min(1.f, step * 10));
    } else if (!isFree) {
        Stop();
    } else if (const Vec2 beyond = Overhang(); velocity != Vec2() || beyond != Vec2()) {
        velocity = velocity * std::pow(slowing, step);
        const auto glide = [&](float& velocity, float beyond) {
            if (beyond == 0) {
                if (std::abs(velocity) < 5)
                    velocity = 0;
                return velocity * step;
            }
            velocity *= std::pow(0.0001f, step);                          // Out there it is soon caught,
            return velocity * step + beyond * (1 - std::exp(-step * 12)); // and pulled back.
        };
        Vec2 way { glide(velocity.x, beyond.x), glide(velocity.y, beyond.y) };
        MoveBy(way);
        if (!stretches || (std::abs(beyond.x) < 1 && std::abs(beyond.y) < 1 && beyond != Vec2()))
            MoveBy(Overhang());
        if (!stretches && Overhang() != Vec2())
            Stop();
    }
    Report();
}

double ScrollView::Rests() const
{
    return !content || (!isDragged && velocity == Vec2() && Overhang() == Vec2()) ? untilWoken : 0;
}

void ScrollView::Report()
{
    const Vec2 now = content->LocalAt().Flat();
    if (now == last)
        return;
    last = now;
    onMove(Part());
}

// ---- A mouse's wheel ----

// The only list on the screen that goes up and down, if nothing lies over it
static Ref<ScrollView> OnlyList()
{
    Ref<ScrollView> only;
    for (const Ref<ScrollView>& view : Scene::Root()->FindAllBelow<ScrollView>()) {
        const Vec2 middle = view->object->ToWorld(view->object->Area().Centre()).Flat();
        if (!view->goesUpright || !Scene::Root()->Area().Contains(middle))
            continue;
        Ref<Object> seen = Input::ObjectAt(middle);
        while (seen && seen.Get() != view->object)
            seen = seen->Parent();
        if (seen && std::exchange(only, view))
            return nullptr;
    }
    return only;
}

void ScrollView::Roll(Vec2 canvas, float notches)
{
    const Ref<Object> under = Input::ObjectAt(canvas);
    Ref<ScrollView> across, view = under ? under->FindAbove<ScrollView>() : nullptr;
    bool hasUpright = false;
    for (view = view ? view : OnlyList(); view; view = view->Outer()) {
        if (!view->content || !view->isFree)
            continue;
        hasUpright |= view->goesUpright;
        if (!view->goesUpright)
            across = across ? across : view;
        else if (view->TurnOn(notches)) // Where it ends, the list around it goes on.
            return;
    }
    if (across && !hasUpright)
        across->TurnOn(notches);
}

bool ScrollView::TurnOn(float notches)
{
    constexpr float notch = 160;
    const Vec3 before = content->LocalAt();
    Stop();
    MoveBy(goesUpright ? Vec2 { 0, -notches * notch } : Vec2 { notches * notch, 0 });
    MoveBy(Overhang());
    onEnd({});
    return content->LocalAt() != before;
}
