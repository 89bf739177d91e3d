/*
 * Checks the rules of gardens without a scene: grown ones for every level of the table, one too
 * small for what is asked of it, and one laid by hand. The grown ones are judged by following the
 * ball's way and comparing the bars it meets with the bars that stand.
 */
#include "games/framework/GameMap.h"
#include "games/framework/SingleGameManager.h"
#include "games/game16/Game16Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

constexpr auto Ejection = Game16Garden::Type::Ejection;

TEST(Game16, TheBallOfEachLevelTurnsAndMeetsNoFalseBar)
{
    const GameMap map(MapSizeTable(16), 1080);
    for (const Game16Round& round :
        RowsOf<Game16Round>(*SingleGameManager::GetGameJsonDataByGameId("Game16_1PassConfig", "16"))) {
        const GameMapModel& size = map.GetTargetMapData(round.mapConfigId);
        for (int seed = 0; seed < 1000; ++seed) {
            // Seeded before each garden, so that a failure can be repeated from the seed in its
            // message.
            Random::Seed(uint64_t(seed));
            Game16Garden garden;
            garden.Grow(size.mapRow, size.mapColumn, round.ejectionTimes, round.jammingEjection);
            int turns = 0, bars = 0;
            for (const auto& cell : garden.cells)
                bars += cell.type == Ejection;
            std::vector<int> met = garden.Way();
            ASSERT_EQ(met.back(), garden.TargetGrid);
            // What remains has one entry for each time the ball hits a bar. If it meets 8, 18 and
            // 8 again, that is three turns but two bars, so turns are counted before duplicates
            // go. The sort is needed because unique removes only neighbours that are equal.
            std::erase_if(met, [&](int cell) { return garden.cells[cell].type != Ejection; });
            turns = int(met.size());
            std::ranges::sort(met);
            met.erase(std::unique(met.begin(), met.end()), met.end());
            ASSERT_GE(turns, round.ejectionTimes) << "level " << round.roundId << ", seed " << seed;
            // Bars that the ball never meets are the false ones. Their number must be exact, while
            // the ball may turn more often than asked.
            ASSERT_EQ(bars - std::ssize(met), round.jammingEjection) << "level " << round.roundId << ", seed " << seed;
        }
    }
}

TEST(Game16, WhereThereIsNoRoomTheBallTurnsLessOften)
{
    Game16Garden garden;
    garden.Grow(1, 1, 3, 5);
    EXPECT_EQ(garden.Way().size(), 2u);
    // One cell with its border makes 3 by 3, so 4 is the middle, the only cell with room for a
    // bar.
    EXPECT_EQ(garden.cells[4].type, Ejection);
}

TEST(Game16, FlowersFollowEachOtherClockwise)
{
    Game16Garden garden;
    garden.Place(3, 3, 5, { { 8, Game16EjectorDirection::LowerLeft }, { 18, Game16EjectorDirection::UpperLeft } });
    EXPECT_EQ(garden.TargetGrid, 15);
    // From 15 up the left side, then along the top, the right and the bottom. The border has 12
    // cells without its corners; the exit 15 and the start 5 are left out, which leaves ten.
    EXPECT_EQ(garden.Targets(15), (std::vector { 10, 1, 2, 3, 9, 14, 19, 23, 22, 21 }));
}
