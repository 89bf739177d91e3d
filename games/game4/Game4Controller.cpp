/*
 * Counts the pellets and appetites of a feeding round. Begin fills both, Shoot turns a pellet that
 * is left into a flying one, and Feed lands it and may give it back; the round is over when none
 * is left or flying. FarFrom and Within use no state and only find places in the water.
 */
#include "games/game4/Game4Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <limits>

void Game4Controller::Begin(const Game4Round& round)
{
    HOTFIX(round);
    fishes.assign(size_t(round.Target()), Game4Appetite::Hungry);
    // Guests are appended, so the hungry fish have the indexes from 0 to Target() - 1. A negative
    // count means no guests.
    fishes.resize(fishes.size() + size_t(std::max(round.interferentialFishCount, 0)), Game4Appetite::Guest);
    pellets = supply = round.Target();
    flying = 0;
    isReturnOnRefeed = round.isReturnOnRefeed;
}

bool Game4Controller::Shoot()
{
    HOTFIX();
    if (pellets == 0)
        return false;
    --pellets;
    ++flying;
    return true;
}

Game4Appetite Game4Controller::Feed(int fish)
{
    HOTFIX(fish);
    // A bad index throws here, before any count has changed.
    Game4Appetite& appetite = fishes.at(fish);
    flying = std::max(flying - 1, 0); // A module may feed without a shot.
    const Game4Appetite was = appetite;
    if (was == Game4Appetite::Hungry)
        appetite = Game4Appetite::Full;
    else if (isReturnOnRefeed)
        ++pellets;
    return was;
}

Vec2 Game4Controller::FarFrom(const std::vector<Vec2>& others, const Rect& water)
{
    HOTFIX_STATIC(others, water);
    constexpr int draws = 50; // In a small water nothing is far enough.
    constexpr float enough = 400;
    Vec2 farthest;
    // Below any distance, so the first draw is always taken. Without others it is also the last,
    // as nearest stays at its maximum.
    float most = -1;
    for (int i = 0; i < draws && most < enough; ++i) {
        const Vec2 drawn = water.At({ Random::Unit(), Random::Unit() });
        float nearest = std::numeric_limits<float>::max();
        for (const Vec2 other : others)
            nearest = std::min(nearest, (drawn - other).Length());
        if (nearest > most) {
            most = nearest;
            farthest = drawn;
        }
    }
    return farthest;
}

Vec2 Game4Controller::Within(const Rect& water, Vec2 at)
{
    HOTFIX_STATIC(water, at);
    return { std::clamp(at.x, water.min.x, water.max.x), std::clamp(at.y, water.min.y, water.max.y) };
}

CALLS(Game4Controller::FarFrom, Game4Controller::Within)
