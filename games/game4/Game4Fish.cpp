/*
 * Shows one fish and moves it. Come resets it with speed 0, so it stays in place until Swim gives
 * it a speed and its water; from then on Update brings it closer to its target and TurnAway draws
 * a new one. Eat, Love and Refuse change only its looks, not its way.
 */
#include "games/game4/Game4Fish.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Tween.h"

COMPONENT(Game4Fish, Component)

void Game4Fish::Come(const Game4FishModel& model, Game4Appetite with, Vec2 at, float scale)
{
    HOTFIX(model, with, at, scale);
    Model = model;
    appetite = with;
    speed = 0;
    correctCA->SetActive(false);
    incorrectCA->SetActive(false);
    object->SetAt(at);
    object->SetActive(true);
    ScaleTo(this, scale, 0.4f).From(0.f).With(Ease::Pop);
    // Only the facing counts here: Swim draws another target before the fish moves.
    TurnTo({ -at.x, at.y }); // into the water
    Apply();
}

void Game4Fish::Apply()
{
    HOTFIX();
    // Guests look like full fish.
    const std::vector<Sprite>& looks = appetite == Game4Appetite::Hungry ? Model.hungry : Model.full;
    if (looks.empty())
        return WriteLog(LogKind::Error, "找不到合适的动画");
    icon->SpriteFrames = looks;
    icon->Rewind();
}

void Game4Fish::Eat()
{
    HOTFIX();
    // Apply chooses the sprites by appetite, so this has to come first.
    appetite = Game4Appetite::Full;
    Apply();
    Love();
    object->SetIndex(0); // Those that are still hungry swim before it.
}

void Game4Fish::Love()
{
    HOTFIX();
    correctCA->SetActive(false); // It begins anew.
    correctCA->SetActive(true);
}

void Game4Fish::Refuse()
{
    HOTFIX();
    incorrectCA->SetActive(true);
}

void Game4Fish::Swim(float pointsPerSecond, const Rect& where)
{
    HOTFIX(pointsPerSecond, where);
    speed = pointsPerSecond;
    water = where;
    TurnAway();
}

// A fish turns before it is there: only with places beyond the water does it come near the edges.
constexpr float turnsBefore = 200;

void Game4Fish::TurnAway()
{
    constexpr Vec2 beyond { turnsBefore, turnsBefore };
    // Its own place is the only one to keep away from. The 400 points that FarFrom aims at are
    // more than turnsBefore, so a fish seldom turns again at once.
    TurnTo(Game4Controller::FarFrom({ object->At() }, { water.min - beyond, water.max + beyond }));
}

void Game4Fish::TurnTo(Vec2 place)
{
    target = place;
    ScaleTo(icon, Vec3 { target.x < object->At().x ? -1.f : 1.f, 1, 1 }, 0.2f);
}

void Game4Fish::Update()
{
    HOTFIX();
    if (speed <= 0)
        return;
    const auto left = [this] { return Game4Controller::Within(water, target) - object->At(); };
    // The second test is for targets beyond the edge: one 200 points outside in both directions is
    // still about 283 away from the corner, where the fish would otherwise stop for good.
    if ((target - object->At()).Length() < turnsBefore || left().Length() < 1)
        TurnAway();
    const Vec2 way = left();
    // Moves by a share of the way: speed 100 and a step of 0.02 make 2 points, or 0.04 of a way of
    // 50. The inner limit prevents a division by zero, the outer one keeps the fish from
    // overshooting.
    object->SetAt(object->At() + way * (std::min(speed * Clock::step / std::max(way.Length(), 1.f), 1.f)));
}
