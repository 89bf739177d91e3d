#include "games/game23/Game23Board.h"
#include "framework/AudioManager.h"
#include "stage/Random.h"
#include "stage/Tween.h"
#include <algorithm>
#include <numbers>

COMPONENT(Game23Board, Component)

void Game23Board::Created()
{
    home = object->At();
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&Game23Board::OnDown>(this);
    touch->onDrag.Add<&Game23Board::OnMove>(this);
    touch->onRelease.Add<&Game23Board::OnUp>(this);
}

void Game23Board::Clear()
{
    for (std::vector<Ref<Object>>* parts : { &cells, &points, &lines })
        for (const Ref<Object>& part : std::exchange(*parts, {}))
            part->Destroy();
    held = target = none;
}

void Game23Board::Load(Game23Controller& of, const Game23Controller::Places& stars, Vec2 apart, float near)
{
    Clear();
    rules = &of;
    step = apart;
    reach = near;
    const auto put = [this](Ref<Object> what, Vec2 at) {
        const Ref<Object> made = what->Copy(object);
        made->SetAt(at);
        made->SetActive(true);
        return made;
    };
    for (int place = 0; cellTemplate && place < int(rules->cells.size()); ++place)
        cells.push_back(put(cellTemplate, At(place)));
    for (size_t i = 0; i < rules->joins.size(); ++i)
        lines.push_back(put(lineTemplate, {}));
    for (const int place : stars)
        points.push_back(put(pointTemplate, At(place)));
    AfterUpdate();
}

void Game23Board::FadeIn()
{
    constexpr float slowest = 0.5f;
    for (const std::vector<Ref<Object>>& parts : { cells, points, lines })
        for (const Ref<Object>& part : parts)
            FadeTo(part, 1, Random::Between(0.1f, slowest)).From(0.f);
}

void Game23Board::AfterUpdate()
{
    for (size_t i = 0; i < lines.size(); ++i) {
        const Vec2 from = points[rules->joins[i].first]->At(), to = points[rules->joins[i].second]->At();
        lines[i]->SetAt((from + to) / 2);
        lines[i]->SetSize({ (to - from).Length() + lines[i]->Size().y, lines[i]->Size().y });
        lines[i]->SetAngle(std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>);
    }
}

void Game23Board::Refresh()
{
    constexpr float glides = 0.2f;
    for (size_t star = 0; star < points.size(); ++star)
        MoveTo(points[star], At(rules->Stars()[star]), glides);
}

void Game23Board::Celebrate()
{
    constexpr float apart = 0.07f, large = 1.35f, half = 0.15f;
    float wait = 0;
    for (const Ref<Object>& point : points) {
        Sequence(ScaleTo(point, large, half), ScaleTo(point, 1, half)).After(wait);
        wait += apart;
    }
}

void Game23Board::FlyOnto(const Game23Board& other)
{
    constexpr float seconds = 0.6f;
    for (const Ref<Object>& cell : cells)
        FadeTo(cell, 0, 0.2f);
    ScaleTo(object, other.step.x / step.x, seconds).With(Ease::InOut);
    MoveWorldTo(object, other.object->WorldAt(), seconds).With(Ease::InOut);
}

void Game23Board::ComeBack()
{
    Tween::StopAll(*object);
    object->SetScale(1);
    object->SetAt(home);
}

// ---- The finger ----

int Game23Board::Near(Vec2 at) const
{
    int nearest = none;
    float least = reach;
    for (int place = 0; place < int(cells.size()); ++place)
        if (const float far = (At(place) - at).Length(); far <= least) {
            nearest = place;
            least = far;
        }
    return nearest != none && rules->StarOn(nearest) == none ? nearest : none;
}

void Game23Board::OnDown(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (!isInput || held != none)
        return;
    // The nearest one, by where it belongs: it may still fly there, or another over it.
    const auto far = [&](int place) { return (At(place) - object->ToOwn(touch.at).Flat()).Length(); };
    const int place = std::ranges::min(rules->Stars(), {}, far);
    if (far(place) > reach)
        return;
    const int star = rules->StarOn(place);
    constexpr float large = 1.25f;
    AudioManager::Instance()->PlayBeside("GameClick");
    held = star;
    finger = touch.finger;
    Tween::FinishAll(*points[star]); // It may still fade in, or fly.
    points[star]->SetIndex(-1);
    ScaleTo(points[star], large, 0.1f);
}

void Game23Board::OnMove(const TouchEvent& touch)
{
    if (held == none || touch.finger != finger)
        return;
    const Ref<Object> star = points[held];
    star->SetWorldAt(touch.at);
    target = Near(star->At());
    constexpr float lit = 1.8f;
    for (int place = 0; place < int(cells.size()); ++place)
        cells[place]->SetScale(place == target ? lit : 1);
}

void Game23Board::OnUp(const TouchEvent& touch)
{
    HOTFIX(touch);
    if (held == none || touch.finger != finger)
        return;
    const int star = std::exchange(held, none), place = std::exchange(target, none);
    ScaleTo(points[star], 1, 0.15f);
    AudioManager::Instance()->PlayBeside("GameAddGrid");
    if (place != none && rules->Move(star, place)) {
        cells[place]->SetScale(1);
        points[star]->Child("DropEffect")->SetActive(true);
        Refresh();
        onMoved();
    } else {
        Refresh(); // It flies back.
    }
}
