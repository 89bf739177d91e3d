#include "games/framework/SingleGameManager.h"
#include "games/game11/Game11Node.h"
#include "stage/Random.h"
#include <algorithm>
#include <gtest/gtest.h>

static std::vector<int> Sorted(std::vector<int> numbers)
{
    std::ranges::sort(numbers);
    return numbers;
}

TEST(Game11, EachSequenceCanBeTappedToItsEnd)
{
    const Json sizes = *SingleGameManager::GetGameJsonDataByGameId("Game11MapSizeConfig", "11");
    for (const Game11Round& round :
        RowsOf<Game11Round>(*SingleGameManager::GetGameJsonDataByGameId("Game11_1PassConfig", "11"))) {
        const Json& size = sizes[size_t(round.sideLength) - 1];
        const int cards = std::stoi(size["MapRow"].Text()) * std::stoi(size["MapColumn"].Text());
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            Game11Controller rules;
            rules.Deal(cards, round.startingNumber, round.eequidiffer);
            const std::vector<int> numbers = Sorted(rules.numbers);
            ASSERT_GT(numbers.front(), 0) << "level " << round.roundId;
            ASSERT_LT(numbers.back(), 1000) << "level " << round.roundId;
            for (int i = 0; i < cards; ++i) {
                ASSERT_FALSE(rules.IsDone());
                const int next = rules.Next();
                ASSERT_EQ(rules.numbers.at(next), round.startingNumber + i * round.eequidiffer);
                ASSERT_FALSE(rules.Tap((next + 1) % cards)) << "level " << round.roundId << ", seed " << seed;
                ASSERT_TRUE(rules.Tap(next));
            }
            ASSERT_TRUE(rules.IsDone());
        }
    }
}

TEST(Game11, ASequenceMayGoThroughZero)
{
    for (const int start : { 0, 2, -1 }) {
        Game11Controller rules;
        rules.Deal(4, start, start > 0 ? -1 : 1);
        for (int i = 0; i < 4; ++i)
            EXPECT_TRUE(rules.Tap(rules.Next())) << start;
        EXPECT_TRUE(rules.IsDone()) << start;
    }
}
