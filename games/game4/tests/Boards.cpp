#include "games/game4/Game4Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

using enum Game4Appetite;

TEST(Game4, APelletForEachHungryFish)
{
    const struct {
        const char* what;
        Game4Round round;
        std::vector<int> shots;
        std::vector<Game4Appetite> were; // what the pellets met
        int left;
    } cases[] = {
        { "each once", { .normalFishCount = 2 }, { 0, 1 }, { Hungry, Hungry }, 0 },
        { "what is refused comes back",
            { .normalFishCount = 2, .interferentialFishCount = 1, .isReturnOnRefeed = true }, { 0, 0, 2, 1 },
            { Hungry, Full, Guest, Hungry }, 0 },
        { "or is gone", { .normalFishCount = 3, .interferentialFishCount = 1 }, { 0, 0, 3 }, { Hungry, Full, Guest },
            0 },
        { "one is left", { .normalFishCount = 2, .isReturnOnRefeed = true }, { 1, 1 }, { Hungry, Full }, 1 },
        { "never without a fish", { .normalFishCount = 0 }, { 0 }, { Hungry }, 0 },
        { "never more than there is room for", { .normalFishCount = 12 }, { 7 }, { Hungry }, 7 },
    };
    for (const auto& one : cases) {
        Game4Controller sea;
        sea.Begin(one.round);
        std::vector<Game4Appetite> were;
        for (const int fish : one.shots) {
            ASSERT_TRUE(sea.Shoot()) << one.what;
            EXPECT_FALSE(sea.IsOver()) << one.what << ": a pellet still flies";
            were.push_back(sea.Feed(fish));
        }
        EXPECT_EQ(were, one.were) << one.what;
        EXPECT_EQ(sea.Pellets(), one.left) << one.what;
        EXPECT_EQ(sea.IsOver(), one.left == 0) << one.what;
        EXPECT_EQ(sea.Shoot(), one.left > 0) << one.what;
    }
}

TEST(Game4, FishStayInTheWaterAndSwimFar)
{
    constexpr Rect sea { { -390, -400 }, { 390, 400 } }, puddle { { -50, -40 }, { 50, 40 } };
    for (int seed = 0; seed < 1000; ++seed) {
        Random::Seed(uint64_t(seed));
        const Vec2 from = sea.At({ Random::Unit(), Random::Unit() });
        const Vec2 to = Game4Controller::FarFrom({ from }, sea);
        ASSERT_TRUE(sea.Contains(to)) << "seed " << seed;
        ASSERT_GE((to - from).Length(), 400) << "seed " << seed;
        ASSERT_TRUE(puddle.Contains(Game4Controller::FarFrom({ {} }, puddle))) << "seed " << seed;
    }
}
