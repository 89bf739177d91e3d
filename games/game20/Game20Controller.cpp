#include "games/game20/Game20Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

void Game20Controller::GenerateRings(int ringCount)
{
    HOTFIX(ringCount);
    constexpr int highest = 12;
    if (ringCount < 2)
        return; // There is nothing to do with a single one.
    if (ringCount > highest)
        throw std::out_of_range("no tower has " + std::to_string(ringCount) + " rings");
    // A large tower is never nearly done by chance, and a very high one is begun: its last moves take long enough.
    constexpr int high = 5;
    const int most = (1 << (ringCount - 1)) - 1, quarters = ringCount <= 3 ? 1 : ringCount <= high ? 3 : 2;
    int moves = 0;
    do {
        Scatter(ringCount);
        moves = MovesLeft();
    } while (moves * 4 < most * quarters || (ringCount > high && moves * 4 > most * 3));
}

void Game20Controller::Scatter(int ringCount)
{
    rods = {};
    std::vector<int> used { 0, 1, 2 }, rings(size_t(ringCount), 0);
    if (ringCount == 2 || Random::Below(2) == 0)
        used.erase(used.begin() + Random::Below(RodCount));
    std::iota(rings.begin(), rings.end(), 1);
    std::ranges::shuffle(rings, Random());
    for (size_t i = 0; i < rings.size(); ++i) // Each of these rods gets one, the others stand anywhere.
        rods[used[i < used.size() ? i : size_t(Random::Below(int(used.size())))]].push_back(rings[i]);
    for (std::vector<int>& rod : rods)
        std::ranges::sort(rod, std::greater());
}

bool Game20Controller::MoveRing(int from, int to)
{
    HOTFIX(from, to);
    std::vector<int>&source = rods.at(from), &target = rods.at(to);
    if (source.empty() || (!target.empty() && target.back() < source.back()))
        return false;
    target.push_back(source.back());
    source.pop_back();
    return true;
}

bool Game20Controller::AllRingsOnOneRod() const
{
    HOTFIX();
    return std::ranges::count_if(rods, [](const std::vector<int>& rod) { return !rod.empty(); }) == 1;
}

// Where a ring must go from its rod, all smaller ones must first stand on the third one.
Game20Controller::Move Game20Controller::Next() const
{
    HOTFIX();
    const auto rodOf = [this](int ring) {
        return int(std::ranges::find_if(rods, [ring](const auto& rod) { return std::ranges::count(rod, ring) > 0; })
            - rods.begin());
    };
    int ring = 0;
    for (const std::vector<int>& rod : rods)
        ring += int(rod.size());
    Move next { .to = rodOf(ring) };
    for (int to = next.to; ring > 0; --ring) {
        const int from = rodOf(ring);
        if (from == to)
            continue;
        next = { from, to, next.ahead + (next.ahead == 0 ? 1 : 1 << (ring - 1)) };
        to = 0 + 1 + 2 - from - to;
    }
    return next;
}

int Game20Controller::MovesLeft() const
{
    HOTFIX();
    int moves = 0;
    for (Game20Controller ahead = *this; !ahead.AllRingsOnOneRod(); ++moves) {
        const Move next = ahead.Next();
        ahead.MoveRing(next.from, next.to);
    }
    return moves;
}
