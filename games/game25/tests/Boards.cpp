/*
 * Tests the rules of paying without a shop: dealt rounds, the way that Next leads, and a price
 * range that can't be met.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game25/Game25Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

TEST(Game25, EachPriceCanBePaid)
{
    for (const Game25Round& round :
        RowsOf<Game25Round>(*SingleGameManager::GetGameJsonDataByGameId("Game25_1PassConfig", "25")))
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            Game25Controller rules;
            rules.Deal(round);
            ASSERT_GE(rules.TargetPrice, round.minPrice) << "level " << round.roundId << ", seed " << seed;
            ASSERT_LE(rules.TargetPrice, round.maxPrice) << "level " << round.roundId << ", seed " << seed;
            ASSERT_EQ(int(rules.FaceValues.size()), round.fitCount + round.interferentCount);
            if (seed < 100)
                for (int taps = 0; rules.CurrentPrice != rules.TargetPrice; ++taps) {
                    // The pieces that made the price are a way of fitCount taps, and Next takes
                    // the shortest, one change nearer each time.
                    ASSERT_LT(taps, round.fitCount) << "level " << round.roundId << ", seed " << seed;
                    rules.Toggle(rules.Next());
                }
        }
}

TEST(Game25, WhatLeadsAwayIsGivenBack)
{
    Game25Controller rules;
    rules.Place(600, { 100, 500, 100, 1000 });
    rules.Toggle(2);
    rules.Toggle(3); // ￥2, and nothing makes four more
    // Sorted, the pieces are 1000, 500, 100, 100. Next gives back piece 2 and then takes piece 1:
    // 200 - 100 + 500.
    for (int taps = 0; taps < 2; ++taps)
        rules.Toggle(rules.Next());
    EXPECT_EQ(rules.CurrentPrice, 600);
    EXPECT_EQ(rules.Next(), Game25Controller::none);
}

TEST(Game25, APriceThatCannotBeMetEndsTheDrawing)
{
    Game25Controller rules;
    // No note is worth 1 or 2 fen, so the last draw stands with its one piece as the price.
    rules.Deal({ .minPrice = 1, .maxPrice = 2, .fitCount = 1 });
    EXPECT_EQ(rules.TargetPrice, rules.FaceValues.at(0));
}
