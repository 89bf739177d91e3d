/*
 * Checks the controller without a scene: the ways it gives over many seeds for each level, and the
 * streams it makes from a faulty round.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game17/Game17Node.h"
#include "stage/Geometry.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

TEST(Game17, EachLevelHasBalloonsAndNoPieceFallsOverTheLastOne)
{
    int isBeside = 0, turns = 0, pieces = 0;
    for (const Game17Round& round :
        RowsOf<Game17Round>(*SingleGameManager::GetGameJsonDataByGameId("Game17_1PassConfig", "17")))
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            const std::vector<Game17Controller::Stream> streams = Game17Controller::Streams(round);
            ASSERT_EQ(streams.size(), round.meteoriteType.size()) << "level " << round.roundId;
            ASSERT_NE(streams.front().kind, Game17Controller::thorn);
            Game17Controller controller;
            std::vector<Game17Controller::Way> ways;
            double time = 0;
            for (int piece = 0; piece < 20; ++piece) {
                std::optional<Game17Controller::Way> way;
                const double since = time;
                // The first try comes 1.5 seconds after the last piece, further ones 0.2 apart.
                // The step is added after a success too, so a first hit ends at 1.7 and the limit
                // of 4 allows twelve tries.
                for (time += 1.5; !way; time += 0.2)
                    way = controller.NextWay(time, streams.front().seconds, streams.front().kind);
                ASSERT_LT(time, since + 4) << "Nobody waits long.";
                ways.push_back(*way);
                ASSERT_LE(std::max(std::abs(ways.back().from), std::abs(ways.back().to)), 350);
                isBeside += piece > 0 && std::abs(ways[piece].from - ways[piece - 1].from) >= 200;
                const bool isLeft = ways[piece].from < 0;
                turns += piece > 0 && isLeft != (ways[piece - 1].from < 0);
                ++pieces;
            }
        }
    // The first of 20 pieces has no neighbour to compare with, so on average more than 14 of 19
    // pairs must start at least 200 apart.
    EXPECT_GT(isBeside, pieces * 7 / 10);
    EXPECT_LT(turns, pieces * 9 / 10) << "Left and right in turn can be played by heart.";
}

TEST(Game17, AStreamThatCannotBeIsLeftOut)
{
    // Only types 1 and 2 remain: 6 and 0 lie outside 1 to 5, 3 has a refresh of 0 and 4 has none
    // at all.
    const Game17Round round { .meteorite1Speed = { 8, 9 },
        .meteorite2Speed = { 3, 3 },
        .meteoriteType = { 1, 6, 0, 2, 3, 4 },
        .meteoriteRefresh = { 3, 3, 3, 4, 0 } };
    const std::vector<Game17Controller::Stream> streams = Game17Controller::Streams(round);
    ASSERT_EQ(streams.size(), 2);
    // Types count from 1 and kinds from 0, so this is type 2, whose range of 3 to 3 seconds fixes
    // its fall.
    EXPECT_EQ(streams[1].kind, 1);
    EXPECT_EQ(streams[1].delay, 0.5f);
    EXPECT_EQ(streams[1].seconds, 3);
}
