/*
 * Checks the rules of the game without a scene. The first test draws many rows for each level of
 * the configuration and compares every row with the one before; the second follows the speed from
 * standing to full and back.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game14/Game14Node.h"
#include "stage/Random.h"
#include <fmt/format.h>
#include <gtest/gtest.h>

using enum Game14Thing;

// Who drives around a barrier, or for a coin, has a whole row's time to come back.
TEST(Game14, EveryRoadCanBeDriven)
{
    for (const Game14Round& round :
        RowsOf<Game14Round>(*SingleGameManager::GetGameJsonDataByGameId("Game14_1PassConfig", "14"))) {
        int barriers = 0, coins = 0;
        for (int seed = 0; seed < 1000; ++seed) {
            // Fixed seeds make a failure repeatable; the message names level, seed and row.
            Random::Seed(uint64_t(seed));
            Game14Controller rules;
            rules.Begin(round);
            // An empty row before the first, with two lanes for each road, so the first row has
            // nothing behind it to clash with.
            Game14Controller::Row last(size_t(round.laneCount) * 2, None);
            for (int count = 0; count < 30; ++count) {
                const Game14Controller::Row row = rules.NextRow();
                ASSERT_EQ(row.size(), last.size());
                for (size_t lane = 0; lane < row.size(); ++lane) {
                    // The other lane of the same road: 0 and 1 belong together, and so do 2 and 3.
                    const size_t other = lane ^ 1;
                    const std::string where = fmt::format("level {}, seed {}, row {}", round.roundId, seed, count);
                    // Barriers side by side would close the road, and one diagonally behind
                    // another would leave no time to change back.
                    ASSERT_FALSE(row[lane] == Barrier && (row[other] == Barrier || last[other] == Barrier)) << where;
                    ASSERT_FALSE(row[lane] == Barrier && last[lane] == Coin) << where;
                    ASSERT_FALSE(row[lane] == Coin && last[lane] == Barrier) << where;
                    barriers += row[lane] == Barrier;
                    coins += row[lane] == Coin;
                }
                last = row;
            }
        }
        EXPECT_EQ(barriers > 0, round.isBarrierBorn) << round.roundId;
        // Out of 30000 rows for a level, so more than one coin in six rows.
        EXPECT_GT(coins, 5000) << round.roundId;
    }
}

TEST(Game14, CarsGatherSpeedAndStopAtOnce)
{
    Game14Controller rules;
    rules.Begin({ .laneCount = 1, .moveSpeed = 400 });
    rules.GatherSpeed(1);
    EXPECT_EQ(rules.Speed(), 0) << "before the start";
    rules.Go();
    rules.GatherSpeed(1);
    EXPECT_EQ(rules.Speed(), 100);
    // Five more seconds at 100 each would make 600, but the level's own speed is the limit.
    rules.GatherSpeed(5);
    EXPECT_EQ(rules.Speed(), 400);
    rules.Stop();
    // Gathering after the stop must not set the car going again.
    rules.GatherSpeed(1);
    EXPECT_EQ(rules.Speed(), 0);
}
