/*
 * Draws the star with 1000 seeds for each round of the table and checks that it falls on one of
 * the round's tiles, 0 to tiles - 1.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game99/Game99Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

TEST(Game99, TheStarLiesOnTheBoardOfEachLevel)
{
    for (const Game99Round& round :
        RowsOf<Game99Round>(*SingleGameManager::GetGameJsonDataByGameId("Game99_1PassConfig", "99")))
        for (int seed = 0; seed < 1000; ++seed) {
            // The failure message names this seed, so the same board can be drawn again.
            Random::Seed(uint64_t(seed));
            Game99Controller controller;
            controller.NewBoard(round.tiles);
            ASSERT_GE(controller.Star(), 0) << "level " << round.roundId << ", seed " << seed;
            ASSERT_LT(controller.Star(), round.tiles) << "level " << round.roundId << ", seed " << seed;
        }
}
