/*
 * Decides what lies in each new row and how fast the road moves. Begin has to come first, as it
 * sizes last, the row that NextRow compares with and replaces. Go, Stop and Stun set targetSpeed,
 * and GatherSpeed brings speed closer to it with each call.
 */
#include "games/game14/Game14Controller.h"
#include "stage/HotFix.h"
#include "utils/MathUtils.h"
#include <algorithm>
#include <stdexcept>

using Util::MathUtils::FiftyFifty, Util::MathUtils::P;
using enum Game14Thing;

void Game14Controller::Begin(const Game14Round& begun)
{
    HOTFIX(begun);
    if (begun.laneCount < 1 || begun.laneCount > 2)
        throw std::out_of_range("twoLaneCount");
    round = begun;
    last.assign(size_t(round.laneCount) * 2, None);
    Stop();
}

Game14Controller::Row Game14Controller::NextRow()
{
    HOTFIX();
    Row next(last.size(), None);
    for (size_t left = 0; left < next.size(); left += 2) {
        if (!round.isBarrierBorn || !P(round.barrierBornRatio))
            continue;
        // Lanes go in pairs, so lane ^ 1 is the other one of the same road: 2 gives 3, and 3 gives
        // 2.
        const size_t lane = FiftyFifty() ? left : left + 1, other = lane ^ 1;
        if (last[other] != Barrier && last[lane] != Coin)
            next[lane] = Barrier;
    }
    for (size_t left = 0; left < next.size(); left += 2) {
        if (!round.isCoinBorn || !P(round.coinBornRatio))
            continue;
        // Beside a barrier of this row the coin takes the free lane.
        const size_t lane = next[left] == Barrier ? left + 1
            : next[left + 1] == Barrier           ? left
            : FiftyFifty()                        ? left
                                                  : left + 1;
        if (last[lane] != Barrier)
            next[lane] = Coin;
    }
    return last = next;
}

void Game14Controller::Go()
{
    HOTFIX();
    targetSpeed = round.moveSpeed;
}

void Game14Controller::Stop()
{
    HOTFIX();
    speed = targetSpeed = 0;
}

void Game14Controller::Stun()
{
    HOTFIX();
    targetSpeed = 0;
}

void Game14Controller::GatherSpeed(float seconds)
{
    HOTFIX(seconds);
    constexpr float untilFullSpeed = 4;
    if (speed > targetSpeed) {
        // At a moveSpeed of 600 and a stunTime of 2, each second takes off 300. A stunTime of 0
        // stops at once, without a division.
        speed = round.stunTime > 0 ? std::max(speed - round.moveSpeed * seconds / round.stunTime, targetSpeed) : 0;
        if (speed <= 0)
            Go();
        return;
    }
    // From rest to 600 it gains 150 a second.
    speed = std::min(speed + targetSpeed * seconds / untilFullSpeed, targetSpeed);
}
