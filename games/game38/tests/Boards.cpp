/*
 * Tests the shopping rules without a board. The first test draws each round of the table with a
 * thousand seeds, since goods, list and counts are left to chance; the others use small fixed
 * values to follow the basket and to see an impossible round cut down.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game38/Game38Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <numeric>
#include <set>

TEST(Game38, EachListCanBeBought)
{
    for (const Game38Round& round :
        RowsOf<Game38Round>(*SingleGameManager::GetGameJsonDataByGameId("Game38_1PassConfig", "38")))
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE(testing::Message() << "round " << round.roundId << ", seed " << seed);
            Random::Seed(uint64_t(seed));
            Game38Controller rules;
            // The table check allows at most 36 goods on the shelves, so Draw has no reason to
            // show fewer than the round says.
            rules.Draw(round, 36);
            // The sizes agree only if no kind stands on the shelves twice.
            ASSERT_EQ(std::set(rules.goods.begin(), rules.goods.end()).size(), round.groupCount * round.groupNum);
            ASSERT_EQ(rules.list.size(), round.goodsCount);
            ASSERT_EQ(std::accumulate(rules.wanted.begin(), rules.wanted.end(), 0), round.allGoods);
            // Bought piece by piece: a basket with fewer places than the list has lines would give
            // none here.
            for (const int good : rules.list)
                for (int i = 0; i < rules.wanted[good]; ++i)
                    ASSERT_NE(rules.Put(good), Game38Controller::none);
            for (const Game38Controller::Line& line : rules.Check())
                ASSERT_TRUE(line.isRight);
        }
}

TEST(Game38, ABasketIsCheckedLineByLine)
{
    Game38Controller rules;
    // Two pieces of the good at index 1, which is kind 8, are wanted. A list of one line makes a
    // basket of two places.
    rules.Set({ 7, 8, 9, 10 }, 1, 2);
    EXPECT_TRUE(rules.IsEmpty());
    EXPECT_EQ(rules.Put(1), 0);
    EXPECT_FALSE(rules.Check().front().isRight) << "one is missing";
    rules.Put(1);
    EXPECT_TRUE(rules.Check().front().isRight);
    EXPECT_EQ(rules.Put(3), 1);
    EXPECT_FALSE(rules.Check().back().isRight) << "nobody asked for it";
    rules.Change(1, -1);
    EXPECT_EQ(rules.Check().size(), 1);
    // Takes the place that Change has just freed, so the next good finds none.
    EXPECT_NE(rules.Put(0), Game38Controller::none);
    EXPECT_EQ(rules.Put(2), Game38Controller::none) << "the basket is full";
}

TEST(Game38, AListThatIsImpossibleBecomesOneThatIsNot)
{
    Game38Controller rules;
    // 15 goods are cut to the 4 kinds there are, 5 lines to 4, and the single piece is raised to
    // 4, one for each line.
    rules.Draw({ .groupCount = 3, .groupNum = 5, .goodsCount = 5, .allGoods = 1 }, 4);
    EXPECT_EQ(rules.goods.size(), 4);
    EXPECT_EQ(rules.list.size(), 4);
    for (const int good : rules.list)
        EXPECT_EQ(rules.wanted[good], 1);
}
