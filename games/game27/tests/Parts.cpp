/*
 * Plays the controller without a board, over the rounds of one level table with a thousand seeds
 * each, and checks that no part comes twice for a robot. A second test checks that an endless game
 * does not run out of robots.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game27/Game27Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

// Each part of a robot comes once into it, however often it rode by untouched, and then the next robot's turn comes.
TEST(Game27, EachRobotGetsItsFourParts)
{
    for (const Game27Round& round :
        RowsOf<Game27Round>(*SingleGameManager::GetGameJsonDataByGameId("Game27_1PassConfig", "27")))
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE("level " + std::to_string(round.roundId) + ", seed " + std::to_string(seed));
            Random::Seed(uint64_t(seed));
            constexpr int columns = 6, none = Game27Controller::none;
            Game27Controller game;
            game.Init(round, columns, 4, false);
            unsigned taken = 0;
            int turns = 0;
            // The limit on turns ends a game that would never finish, and the check after the loop
            // reports it.
            for (; game.progressIndex < round.targetNumber && turns < 10000; ++turns) {
                const int column = turns % columns, row = game.columns[column].row;
                EXPECT_EQ(game.DownClick(column, row == 0 ? 1 : 0), none) << "a bare place";
                if (row != none && Random::Chance(0.5f)) {
                    // One bit for each part: part 2 sets 0b100, and 0b1111 means that all four are
                    // in.
                    const unsigned part = 1u << game.DownClick(column, row);
                    ASSERT_FALSE(taken & part) << "the same part again";
                    taken |= part;
                    ASSERT_EQ(game.IsWhole(), taken == 0b1111);
                    if (game.IsWhole()) {
                        game.TakeOutRobot();
                        taken = 0;
                    }
                }
                // A part left alone returns to the pool here and must turn up again later.
                game.SelectSprite(column);
            }
            ASSERT_LT(turns, 10000);
        }
}

TEST(Game27, AgainstTheClockThereIsAlwaysOneMoreRobot)
{
    Game27Controller game;
    game.Init({ .rowCount = 3, .correctProbability = 1, .targetNumber = 2 }, 6, 4, true);
    // Two robots at the start; the second to fifth calls each reach the end of the list and append
    // one, which makes 6.
    for (int i = 0; i < 5; ++i)
        game.TakeOutRobot();
    EXPECT_EQ(game.TargetRobots.size(), 6);
}
