#include "games/game4/Game4Fish.h"
#include "stage/Clock.h"
#include "stage/Tween.h"

COMPONENT(Game4Fish, Component)

void Game4Fish::Come(const Game4FishModel& model, Game4Appetite with, Vec2 at, float scale)
{
    Model = model;
    appetite = with;
    speed = 0;
    correctCA->SetActive(false);
    incorrectCA->SetActive(false);
    object->SetAt(at);
    object->SetActive(true);
    ScaleTo(this, scale, 0.4f).From(0.f).With(Ease::Pop);
    TurnTo({ -at.x, at.y }); // into the water
    Apply();
}

void Game4Fish::Apply()
{
    icon->SpriteFrames = appetite == Game4Appetite::Hungry ? Model.hungry : Model.full;
    icon->Rewind();
}

void Game4Fish::Eat()
{
    appetite = Game4Appetite::Full;
    Apply();
    correctCA->SetActive(true);
    object->SetIndex(0); // Those that are still hungry swim before it.
}

void Game4Fish::Swim(float pointsPerSecond, const Rect& where)
{
    speed = pointsPerSecond;
    water = where;
    TurnTo(Game4Controller::FarFrom({ object->At() }, water));
}

void Game4Fish::TurnTo(Vec2 place)
{
    target = place;
    ScaleTo(icon, Vec3 { target.x < object->At().x ? -1.f : 1.f, 1, 1 }, 0.2f);
}

void Game4Fish::Update()
{
    if (speed <= 0)
        return;
    constexpr float near = 200;
    if ((target - object->At()).Length() < near)
        TurnTo(Game4Controller::FarFrom({ object->At() }, water));
    const Vec2 way = target - object->At();
    object->SetAt(object->At() + way * (std::min(speed * Clock::step / std::max(way.Length(), 1.f), 1.f)));
}
