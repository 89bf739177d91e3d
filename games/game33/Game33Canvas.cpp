#include "games/game33/Game33Canvas.h"
#include "framework/AudioManager.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include <algorithm>

COMPONENT(Game33Canvas, Component)

constexpr float maxSize = 1.5f, minSize = 0.9f, posDic = 650;
constexpr float finger = 60;        // Half as wide as what it touches: so far it reaches beside the way that it goes.
constexpr float trembles = 24;      // So far it moves in a tap.
constexpr double secondLater = 0.3; // The second finger lands so soon when both want to move the picture.

static const Input::Held* HeldBy(int number)
{
    const auto held = std::ranges::find(Input::Fingers(), number, &Input::Held::finger);
    return held == Input::Fingers().end() ? nullptr : &*held;
}

void Game33Canvas::Created() { Touch::On(object)->onPress.Add<&Game33Canvas::OnPress>(this); }

void Game33Canvas::OnPress(const TouchEvent& event)
{
    if (!IsPlaying)
        return;
    fingers.push_back(event.finger);
    if (fingers.size() == 1)
        return BeginStroke(event.at);
    IsMove = true;
    if (Clock::now - since < secondLater)
        map->painting.Drop(), map->Redraw();
    EndStroke();
}

void Game33Canvas::Update()
{
    HOTFIX();
    if (fingers.empty())
        return;
    const Input::Held *one = HeldBy(fingers[0]), *other = fingers.size() == 2 ? HeldBy(fingers[1]) : nullptr;
    if (map->painting.IsOpen() && one)
        GoOn(one->at);
    if (one && other)
        ChangeMap(*one, *other);
    std::erase_if(fingers, [](int number) {
        const Input::Held* held = HeldBy(number);
        return !held || held->isLifted;
    });
    if (!fingers.empty() && IsPlaying)
        return;
    EndStroke();
    fingers.clear();
    lastSpace = 0;
    if (std::exchange(IsMove, false))
        SetView(mapParent->Scale().x, mapParent->At());
}

// ---- One finger ----

void Game33Canvas::BeginStroke(Vec2 at)
{
    HOTFIX(at);
    // Who lands beside the picture means what lies next to it.
    constexpr float beside = 90;
    first = map->Nearest(map->object->OnPlane(at), beside);
    if (first < 0 || palette->chooseColor.empty())
        return;
    since = Clock::now;
    begun = last = at;
    isSweep = false;
    notes = 0;
    wasAreaDone = map->painting.IsAreaDone(first);
    map->painting.Begin(first, palette->chooseColor);
    Painted(first);
}

void Game33Canvas::GoOn(Vec2 at)
{
    HOTFIX(at);
    isSweep = isSweep || (at - begun).Length() > trembles;
    if (!isSweep || at == last)
        return;
    const Ref<Object> paper = map->object;
    for (const int cell : map->Along(paper->OnPlane(last), paper->OnPlane(at), finger / mapParent->Scale().x))
        if (map->painting.Paint(cell))
            Painted(cell);
    last = at;
}

// Each cell jumps, and a sweep climbs up five notes again and again.
void Game33Canvas::Painted(int cell)
{
    map->Jump(cell);
    map->Redraw();
    constexpr double pause = 0.09;
    constexpr float pitches[] = { 1, 1.125f, 1.25f, 1.5f, 1.667f };
    if (Clock::now - lastNote >= pause) {
        lastNote = Clock::now;
        AudioManager::Instance()->PlayBeside("GameAddGrid", pitches[notes++ % std::size(pitches)]);
    }
    if (wasAreaDone || !map->painting.IsAreaDone(cell))
        return;
    wasAreaDone = true;
    const bool isDone = map->painting.IsDone();
    const int columns = map->painting.Picture().rank;
    for (int i = 0; i < map->Count(); ++i) // A wave goes through it, at the end through the whole picture.
        if (isDone || map->painting.IsSameArea(i, cell))
            map->Jump(i, (isDone ? 0.035f : 0.02f) * float(i / columns + i % columns));
    onAreaDone();
    if (isDone)
        onDone();
}

void Game33Canvas::Beckon()
{
    HOTFIX();
    int next = 0;
    while (next < map->Count() && !(map->IsShown(next) && map->IsWaiting(next)))
        ++next;
    for (int i = 0; i < map->Count(); ++i)
        if (map->painting.IsSameArea(i, next))
            map->Jump(i);
}

void Game33Canvas::EndStroke()
{
    if (!map->painting.IsOpen())
        return;
    map->painting.End(!isSweep);
    onStep();
}

void Game33Canvas::RevocationEvent()
{
    HOTFIX();
    if (!IsPlaying)
        return;
    map->painting.Undo();
    map->Redraw();
    onStep();
}

void Game33Canvas::ClearAllItem()
{
    HOTFIX();
    if (!IsPlaying)
        return;
    map->painting.Clear();
    map->Redraw();
    onStep();
}

// ---- Two fingers, and the buttons that do the same ----

// The picture never leaves its frame farther than its own edge.
void Game33Canvas::SetView(float scale, Vec2 at)
{
    scale = std::clamp(scale, minSize, maxSize);
    const float room = std::min(posDic, std::max(0.f, scale - 1) * map->object->Size().x / 2);
    mapParent->SetScale(scale);
    MoveTo(mapParent, { std::clamp(at.x, -room, room), std::clamp(at.y, -room, room) }, 0.15f);
}

void Game33Canvas::ChangeMapParentSize(bool isBigger)
{
    HOTFIX(isBigger);
    constexpr float step = 0.15f;
    if (IsPlaying)
        SetView(mapParent->Scale().x + (isBigger ? step : -step), mapParent->At());
}

void Game33Canvas::ResetView()
{
    HOTFIX();
    Tween::StopAll(*mapParent);
    mapParent->SetScale(1);
    mapParent->SetAt({});
}

void Game33Canvas::ChangeMap(const Input::Held& one, const Input::Held& other)
{
    const float space = (one.at - other.at).Length();
    if (lastSpace > 0) {
        const float scale = mapParent->Scale().x + (space - lastSpace) * 0.001f;
        mapParent->SetScale(std::clamp(scale, minSize, maxSize));
        mapParent->SetAt(mapParent->At() + (one.moved + other.moved) / 2);
    }
    lastSpace = space;
}
