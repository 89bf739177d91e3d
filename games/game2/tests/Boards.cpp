/*
 * Deals boards for the rows of a level table with a thousand seeds each, and checks them when
 * dealt and after each of up to five swaps. A swap has to move somebody, lose nobody, keep both
 * houses within their room and leave the centre one living in the house that Home names.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game2/Game2Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <set>

// Through all swaps everybody lives in one house, both houses have room, and the one in the centre has a home.
TEST(Game2, EverybodyHasAHome)
{
    for (const Game2Round& round :
        RowsOf<Game2Round>(*SingleGameManager::GetGameJsonDataByGameId("Game2_1PassConfig", "2")))
        for (int seed = 0; seed < 1000; ++seed) {
            // Names the level and the seed in a failure, so that the same board can be dealt
            // again.
            SCOPED_TRACE(testing::Message() << "level " << round.roundId << ", seed " << seed);
            Random::Seed(uint64_t(seed));
            Game2Controller board;
            board.NewBoard(round, { 12, 10, 11 });
            const auto living = [&] {
                std::multiset<int> all;
                for (const Game2Side side : { Game2Side::Left, Game2Side::Right }) {
                    // An odd number leaves one house a place more: 7 members allow up to 4 in
                    // each.
                    all.insert(board.LivingIn(side).begin(), board.LivingIn(side).end());
                    EXPECT_LE(std::ssize(board.LivingIn(side)), (round.elementCount + 1) / 2);
                }
                return all;
            };
            const std::multiset<int> all = living();
            ASSERT_EQ(std::set(all.begin(), all.end()).size(), size_t(round.elementCount));
            // A negative first time means a level without swaps.
            for (int swap = 0; swap < 5 && round.exchangeTimeRange.front() >= 0; ++swap) {
                const std::vector<int> before = board.LivingIn(Game2Side::Left);
                board.Exchange();
                board.NewCentre();
                ASSERT_EQ(living(), all);
                ASSERT_NE(before, board.LivingIn(Game2Side::Left));
                ASSERT_EQ(std::ranges::count(board.LivingIn(board.Home()), board.Centre()), 1);
            }
        }
}
