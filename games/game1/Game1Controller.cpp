#include "games/game1/Game1Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>
#include <numeric>

using Looks = std::vector<Game1ItemModel>;
using Turn = Game1ItemRotateType;

static void CheckRound(const Game1Round& round, const TableCheck&)
{
    Want(!round.differentType.empty(), "differentType is empty");
    Game1Round board = round;
    for (const int difference : round.differentType) {
        board.differentType = { difference };
        Want(!Game1Controller { 8, 12 }.GetSubRoundItemModels(board).empty(), "no board can be made of this");
    }
}
static const Table rounds { "Game1_*PassConfig", ColumnsOf<Game1Round>(), CheckEach<Game1Round, CheckRound> };

static std::vector<int> Draw(int count, int from)
{
    std::vector<int> all(size_t(from), 0);
    std::iota(all.begin(), all.end(), 0);
    std::ranges::shuffle(all, Random());
    all.resize(size_t(count));
    return all;
}

Looks Game1Controller::GetSubRoundItemModels(const Game1Round& round) const
{
    HOTFIX(round);
    const int difference = Linq::Random(round.differentType);
    if (difference < ByColor || difference > ByCounterclockwise)
        throw std::out_of_range("differentType");
    const auto twins = [](int count) { return count == 1 ? 0 : count; };
    const int clockwise = difference == ByClockwise ? 1 : twins(round.clockwiseItemCount);
    const int counterclockwise = difference == ByCounterclockwise ? 1 : twins(round.counterclockwiseItemCount);
    const int mostLooks = (round.itemCount + 1) / 2 - (clockwise != 0) - (counterclockwise != 0);
    if (mostLooks < 1 || round.colorCount > colors || round.textureCount > textures
        || round.colorCount * round.textureCount < std::max(mostLooks, 2))
        return {};
    for (int attempt = 0; attempt <= 10000; ++attempt)
        if (Looks looks = Attempt(round, difference, clockwise, counterclockwise, mostLooks); !looks.empty())
            return looks;
    return {};
}

static int Sum(const Looks& looks)
{
    return std::accumulate(
        looks.begin(), looks.end(), 0, [](int sum, const Game1ItemModel& look) { return sum + look.Count; });
}

// One that may be chosen; −1: none
template <class Test> static int Pick(const Looks& looks, Test&& may)
{
    std::vector<int> those;
    for (int i = 0; i < int(looks.size()); ++i)
        if (may(looks[i]))
            those.push_back(i);
    return those.empty() ? -1 : Linq::Random(those);
}

static void AddTurning(Looks& looks, int of, Turn turn, int count)
{
    looks[of].HasRotatedSiblings = true;
    Game1ItemModel twin = looks[of];
    twin.RotateType = turn;
    twin.Count = count;
    looks.push_back(twin);
}

// Whether the answer alone has what it should differ by, and shares the rest with others.
static bool IsFair(const Looks& looks, int difference)
{
    const Game1ItemModel& answer = *std::ranges::find(looks, true, &Game1ItemModel::IsAnswer);
    const auto like = [&](auto field) { return std::ranges::count(looks, answer.*field, field); };
    const auto color = like(&Game1ItemModel::ColorIndex), texture = like(&Game1ItemModel::TextureIndex),
               turn = like(&Game1ItemModel::RotateType);
    return (color == 1) == (difference == ByColor) && (texture == 1) == (difference == ByTexture)
        && (turn == 1) == (difference >= ByClockwise);
}

Looks Game1Controller::Attempt(
    const Game1Round& round, int difference, int clockwise, int counterclockwise, int mostLooks) const
{
    Looks looks;
    const std::vector<int> usedTextures = Draw(round.textureCount, textures);
    for (int color : Draw(round.colorCount, colors))
        for (int texture : usedTextures)
            looks.push_back({ .ColorIndex = color, .TextureIndex = texture });
    std::ranges::shuffle(looks, Random());
    const int fewest = std::max(2, (mostLooks + 1) / 2); // A single one among clones would be no riddle.
    looks.resize(size_t(Random::Between(fewest, std::max(fewest, mostLooks))));
    looks[0].IsAnswer = true; // They are in random order.
    looks[0].Count = 1;

    if (difference < ByClockwise) {
        const auto isOther = [](const Game1ItemModel& look) { return !look.IsAnswer && look.RotateType == Turn::None; };
        const int one = Pick(looks, isOther), other = Pick(looks, isOther);
        if (clockwise)
            AddTurning(looks, one, Turn::Clockwise, clockwise);
        if (counterclockwise)
            AddTurning(looks, other, Turn::Counterclockwise, counterclockwise);
    } else {
        const bool isClockwise = difference == ByClockwise;
        Game1ItemModel still = looks[0]; // its look, without turning
        still.IsAnswer = false;
        still.Count = 0;
        looks[0].RotateType = isClockwise ? Turn::Clockwise : Turn::Counterclockwise;
        looks[0].HasRotatedSiblings = still.HasRotatedSiblings = true;
        looks.push_back(still);
        if (const int others = isClockwise ? counterclockwise : clockwise) {
            const int one = Pick(looks, [](const Game1ItemModel& look) { return !look.HasRotatedSiblings; });
            AddTurning(looks, one, isClockwise ? Turn::Counterclockwise : Turn::Clockwise, others);
        }
    }

    for (Game1ItemModel& look : looks)
        if (look.Count == 0)
            look.Count = 2;
    if (Sum(looks) > round.itemCount)
        return {};
    while (Sum(looks) < round.itemCount)
        ++looks[Pick(looks, [](const Game1ItemModel& look) { return !look.IsAnswer; })].Count;
    return IsFair(looks, difference) ? looks : Looks();
}
