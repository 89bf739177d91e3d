#include "games/framework/SingleGameManager.h"
#include "games/game17/Game17Node.h"
#include "stage/Geometry.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

TEST(Game17, EachLevelHasBalloonsAndNoPieceFallsOverTheLastOne)
{
    for (const Game17Round& round :
        RowsOf<Game17Round>(*SingleGameManager::GetGameJsonDataByGameId("Game17_1PassConfig", "17")))
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            const std::vector<Game17Controller::Stream> streams = Game17Controller::Streams(round);
            ASSERT_EQ(streams.size(), round.meteoriteType.size()) << "level " << round.roundId;
            ASSERT_NE(streams.front().kind, Game17Controller::thorn);
            Game17Controller controller;
            Game17Controller::Way last;
            for (int i = 0; i < 20; ++i) {
                const Game17Controller::Way way = controller.NextWay();
                for (const float part : { 0.f, 0.5f, 1.f })
                    ASSERT_GE(std::abs(Mix(way.from - last.from, way.to - last.to, part)), 300);
                last = way;
                ASSERT_LE(std::max(std::abs(way.from), std::abs(way.to)), 350);
            }
        }
}

TEST(Game17, AStreamThatCannotBeIsLeftOut)
{
    const Game17Round round { .meteorite1Speed = { 8, 9 },
        .meteorite2Speed = { 3, 3 },
        .meteoriteType = { 1, 6, 0, 2, 3, 4 },
        .meteoriteRefresh = { 3, 3, 3, 4, 0 } };
    const std::vector<Game17Controller::Stream> streams = Game17Controller::Streams(round);
    ASSERT_EQ(streams.size(), 2);
    EXPECT_EQ(streams[1].kind, 1);
    EXPECT_EQ(streams[1].delay, 0.5f);
    EXPECT_EQ(streams[1].seconds, 3);
}
