/*
 * Checks the sea's rules on the controller alone, without pieces or touches. One test lays out the
 * table's levels on three canvas sizes with 300 seeds each and looks for crowded places; the other
 * eats stars in and out of turn and lets fish swim for a simulated minute.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game30/Game30Node.h"
#include "stage/Random.h"
#include <fmt/format.h>
#include <gtest/gtest.h>

constexpr float heading = 325;

TEST(Game30, EachLevelHasRoomForItsStarsAndFish)
{
    for (const Vec2 canvas : { Vec2 { 1080, 1920 }, Vec2 { 1080, 2400 }, Vec2 { 1440, 1920 } })
        for (const Game30Round& round :
            RowsOf<Game30Round>(*SingleGameManager::GetGameJsonDataByGameId("Game30_1PassConfig", "30")))
            for (int seed = 0; seed < 300; ++seed) {
                SCOPED_TRACE(fmt::format("level {}, seed {}, width {}", round.roundId, seed, canvas.x));
                Random::Seed(uint64_t(seed));
                Game30Controller sea;
                sea.Init(round, canvas, canvas.y / 2 - heading);
                ASSERT_EQ(std::ssize(sea.stars), round.starNum);
                ASSERT_EQ(std::ssize(sea.bombs), round.bombNum);
                for (size_t i = 0; i < sea.stars.size(); ++i) {
                    ASSERT_LT(sea.stars[i].y, canvas.y / 2 - heading - 80) << "under the heading";
                    // Stars keep 170 apart on at least one axis, or 85 after one halving. So 80
                    // allows for one halving, but not for two.
                    for (size_t other = 0; other < i; ++other)
                        ASSERT_GT((sea.stars[i] - sea.stars[other]).Length(), 80) << "two stars as one";
                    if (round.bombSpeed == 0) {
                        // Fish that never move must keep the full distance that Corner begins
                        // with. The level needs at least one fish for this.
                        ASSERT_GE((sea.stars[i] - sea.bombs[0].at).Length(), 250) << "guarded for ever";
                    }
                }
            }
}

TEST(Game30, StarsAreEatenInOrderWhileFishRoam)
{
    Game30Controller sea;
    sea.Init({ .bombNum = 3, .bombSpeed = 100, .bombStartSpeed = 0, .starNum = 2 }, { 1080, 1920 }, 635);
    EXPECT_FALSE(sea.Eat(1));
    EXPECT_TRUE(sea.Eat(0));
    EXPECT_FALSE(sea.Eat(0));
    EXPECT_TRUE(sea.Eat(1));
    EXPECT_TRUE(sea.IsDone());
    // In the game the end of the pop-in does this; asleep, they would stay at speed 0.
    for (Game30Controller::Bomb& bomb : sea.bombs)
        bomb.isAwake = true;
    for (int frame = 0; frame < 60 * 60; ++frame) {
        sea.SpeedUp(1 / 60.f);
        sea.AutoMove(1 / 60.f);
    }
    for (const Game30Controller::Bomb& bomb : sea.bombs) {
        EXPECT_TRUE(sea.LimitArea.Contains(bomb.at));
        EXPECT_FLOAT_EQ(bomb.speed, 100);
    }
}
