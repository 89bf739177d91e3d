/*
 * Checks the real tables of the game against its model: the roads must be whole as written, and
 * after mixing they must be broken and yet mendable by following Next.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game15/Game15Model.h"
#include "stage/Random.h"
#include <algorithm>
#include <gtest/gtest.h>

static Json TableOf(const char* name) { return *SingleGameManager::GetGameJsonDataByGameId(name, "15"); }

static Game15Model RoadOf(int round)
{
    static const Json roads = TableOf("Game15MapDataConfig"), sizes = TableOf("Game15MapSizeConfig");
    // Rounds and map sizes are numbered from 1, rows from 0.
    const Json& row = roads[size_t(round) - 1];
    const Json& size = sizes[size_t(row["map"].TryGetInt("MapId", 0)) - 1];
    return { row, size.TryGetInt("MapRow", 0), size.TryGetInt("MapColumn", 0) };
}

TEST(Game15, EachRoadLeadsOverAllTilesAndCanBeMended)
{
    for (const Game15Round& round : RowsOf<Game15Round>(TableOf("Game15_1PassConfig"))) {
        const Game15Model whole = RoadOf(round.RoundId);
        ASSERT_TRUE(whole.CheckVictory() && whole.IsJoined()) << "round " << round.RoundId;
        for (int seed = 0; seed < 1000; ++seed) {
            // A fixed seed makes a failure repeatable; the trace below names it together with the
            // round.
            Random::Seed(uint64_t(seed));
            Game15Model road = whole;
            road.MixUp(round);
            SCOPED_TRACE(testing::Message() << "round " << round.RoundId << ", seed " << seed);
            ASSERT_FALSE(road.IsJoined());
            // The rule against rings can leave a tile without candidates. This makes sure that no
            // tile meant to have partners ends up alone.
            ASSERT_EQ(std::ranges::count(road.items, true, [](auto& item) { return item.LinkedItemList.empty(); }),
                round.InfluenceOne);
            int taps = 0;
            // The limit of 200 taps keeps a road that can't be mended from hanging the test;
            // CheckVictory then reports it.
            for (; road.Next() >= 0 && taps < 200; ++taps)
                road.Click(road.Next());
            ASSERT_TRUE(road.CheckVictory());
            ASSERT_GE(taps, 2);
        }
    }
}

TEST(Game15, AStraightRoadLeadsOnAfterHalfATurn)
{
    const auto isRight = [](int type, int turned) {
        return Game15ItemModel { .ItemType = type, .OriginalRotate = 3, .RotateNumber = turned }.IsRecover();
    };
    // By twos, 3 and 1 both leave 1, while 0 and 2 leave 0. By fours, 1 and 3 differ, so the turn
    // lies wrong.
    EXPECT_TRUE(isRight(Straight, 3) && isRight(Straight, 1) && isRight(Turn, 3));
    EXPECT_FALSE(isRight(Straight, 0) || isRight(Straight, 2) || isRight(Turn, 1));
}
