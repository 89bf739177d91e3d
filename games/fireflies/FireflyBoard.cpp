#include "games/fireflies/FireflyBoard.h"
#include <algorithm>

FireflyBoard::FireflyBoard(std::vector<int> order)
    : order(std::move(order))
{
}

TapResult FireflyBoard::Tap(int firefly)
{
    const auto next = order.begin() + found;
    if (IsFinished() || std::find(order.begin(), next, firefly) != next)
        return TapResult::Ignored; // Small fingers tap twice; the second tap is no mistake.
    if (*next != firefly)
        return TapResult::Wrong;
    ++found;
    return TapResult::Right;
}
