/*
 * Checks the looks that the controller draws, without putting any tiles on a stage. The first test
 * takes the rounds of the game's own table and draws each with a thousand seeds; the second hands
 * over impossible rounds and expects an empty list.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game1/Game1Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

TEST(Game1, EachBoardHasOneTileWithoutATwin)
{
    const std::optional<Json> rounds = SingleGameManager::GetGameJsonDataByGameId("Game1_1PassConfig", "1");
    ASSERT_TRUE(rounds);
    const Game1Controller controller { 8, 12 };
    for (const Game1Round& round : RowsOf<Game1Round>(*rounds)) {
        for (int seed = 0; seed < 1000; ++seed) {
            // A fixed seed lets a failing board be drawn again; the messages below name it.
            Random::Seed(uint64_t(seed));
            const std::vector<Game1ItemModel> looks = controller.GetSubRoundItemModels(round);
            int tiles = 0, singles = 0;
            for (size_t i = 0; i < looks.size(); ++i) {
                tiles += looks[i].Count;
                singles += looks[i].Count == 1;
                EXPECT_EQ(looks[i].Count == 1, looks[i].IsAnswer);
                // Comparing with earlier looks meets each pair once. Two equal entries would be
                // twins on the board, though each is counted apart.
                for (size_t other = 0; other < i; ++other)
                    EXPECT_FALSE(looks[i].ColorIndex == looks[other].ColorIndex
                        && looks[i].TextureIndex == looks[other].TextureIndex
                        && looks[i].RotateType == looks[other].RotateType);
            }
            ASSERT_EQ(tiles, round.itemCount) << "level " << round.roundId << ", seed " << seed;
            ASSERT_EQ(singles, 1) << "level " << round.roundId << ", seed " << seed;
        }
    }
}

TEST(Game1, WhatCannotBeEndsWithoutABoard)
{
    const Game1Controller controller { 8, 12 };
    // differentType stays ByColor, which a single colour cannot fulfil. Then 9 colours are asked
    // of the 8 there are, and at last one tile would have to show two colours.
    EXPECT_TRUE(controller.GetSubRoundItemModels({ .colorCount = 1, .textureCount = 9, .itemCount = 9 }).empty());
    EXPECT_TRUE(controller.GetSubRoundItemModels({ .colorCount = 9, .textureCount = 2, .itemCount = 9 }).empty());
    EXPECT_TRUE(controller.GetSubRoundItemModels({ .colorCount = 2, .textureCount = 2, .itemCount = 1 }).empty());
}
