/*
 * Keeps the model of two houses: which shapes of one family live in each, and which of them is to
 * be sent home next. NewBoard fills the houses and picks the first centre; later NewCentre changes
 * only the centre and Exchange only the houses. Home is therefore looked up at each call, and its
 * result can change through a swap alone.
 */
#include "games/game2/Game2Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

static void CheckRound(const Game2Round& round, const TableCheck&)
{
    Want(std::min(round.elementCount, round.elementShapeCount) >= 2, "each house needs a shape");
    Want(!round.exchangeTimeRange.empty() && round.exchangeTimeRange.front() != 0,
        "exchangeTimeRange begins with seconds, or with -1");
}
static constexpr int windows = 6; // of a house
static const Table rounds { "Game2_*PassConfig", ColumnsOf<Game2Round>(), CheckEach<Game2Round, CheckRound> };

// So many of them, in their order
static std::vector<int> Some(const std::vector<int>& from, int count)
{
    std::vector<int> some;
    std::ranges::sample(from, std::back_inserter(some), count, Random());
    return some;
}

void Game2Controller::NewBoard(const Game2Round& round, const std::vector<int>& familySizes)
{
    HOTFIX(round, familySizes);
    family = Random::Below(int(familySizes.size()));
    std::vector<int> all(size_t(familySizes.at(family)), 0);
    std::iota(all.begin(), all.end(), 0);
    all = Some(all, std::min(round.elementShapeCount, round.elementCount));

    const auto half = all.begin() + std::ssize(all) / 2;
    houses = { std::vector(all.begin(), half), std::vector(half, all.end()) };
    // Some keeps the order, so without this the left house would always have the lower numbers and
    // never the odd one: of 5 shapes it gets 2.
    if (Random::Chance(0.5f))
        std::swap(houses[0], houses[1]);
    NewCentre();
}

void Game2Controller::NewCentre()
{
    HOTFIX();
    // One number over both houses gives everybody the same chance: with 3 on the left, 4 means
    // index 1 on the right.
    const int left = int(houses[0].size()), one = Random::Below(left + int(houses[1].size()));
    centre = one < left ? houses[0][one] : houses[1].at(one - left);
}

Game2Side Game2Controller::Home() const
{
    HOTFIX();
    return std::ranges::find(houses[0], centre) != houses[0].end() ? Game2Side::Left : Game2Side::Right;
}

// The newcomers take the windows of those who leave; all others stay where they are.
static void Replace(std::vector<int>& house, const std::vector<int>& leaving, std::vector<int> coming)
{
    const auto leaves = [&](int one) { return std::ranges::find(leaving, one) != leaving.end(); };
    for (int& one : house)
        if (leaves(one) && !coming.empty()) {
            one = coming.back();
            coming.pop_back();
        }
    // If more leave than come, the rest is taken out here; if more come, they go to the end.
    std::erase_if(house, leaves);
    house.insert(house.end(), coming.begin(), coming.end());
}

// Afterwards the left house has half of them, the odd one included, or one less if the right one has a window for it.
void Game2Controller::Exchange()
{
    HOTFIX();
    auto& [left, right] = houses;
    const int lefts = int(left.size()), rights = int(right.size()), half = (lefts + rights) / 2;
    const int toRight = lefts ? Random::Between(1, lefts) : 0;
    const int least = lefts ? 0 : 1; // Somebody always moves.
    const int inRight = std::min(half + Random::Below(2), windows);
    // With 3 in each house and toRight 2, inRight is 3 or 4 and toLeft 2 or 1. That leaves 3 and
    // 3, or 2 on the left and 4 on the right.
    const int toLeft = std::clamp(rights + toRight - inRight, least, rights);
    // Both groups are chosen before anybody moves, or a newcomer could be sent straight back.
    const std::vector<int> fromLeft = Some(left, toRight), fromRight = Some(right, toLeft);
    Replace(left, fromLeft, fromRight);
    Replace(right, fromRight, fromLeft);
}
