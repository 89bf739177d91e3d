#include "games/framework/SingleGameManager.h"
#include "games/game28/Game28Node.h"
#include "stage/Random.h"
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <set>

constexpr int textures = 12;

TEST(Game28, EverybodyHasACabinInEachLevel)
{
    for (const Game28Round& round :
        RowsOf<Game28Round>(*SingleGameManager::GetGameJsonDataByGameId("Game28_1PassConfig", "28")))
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE(fmt::format("level {}, seed {}", round.roundId, seed));
            Random::Seed(uint64_t(seed));
            Game28Controller wheel;
            wheel.Deal(round, textures);
            ASSERT_EQ(std::ssize(wheel.cards), round.itemCount);
            ASSERT_EQ(std::set(wheel.pictures.begin(), wheel.pictures.end()).size(), size_t(round.patternedItemCount));
            while (wheel.Current() != Game28Controller::none) {
                const auto home =
                    std::ranges::find(wheel.cards, wheel.Current(), &Game28Controller::Card::textureIndex);
                ASSERT_NE(home, wheel.cards.end());
                ASSERT_TRUE(wheel.Drop(int(home - wheel.cards.begin())));
            }
            ASSERT_EQ(wheel.RightCount(), round.patternedItemCount);
            ASSERT_EQ(wheel.WrongCount(), 0);
        }
}

TEST(Game28, ACabinTakesOne)
{
    Game28Controller wheel;
    wheel.cards = { { .textureIndex = 3 }, { .textureIndex = 5 }, {} };
    wheel.pictures = { 5, 3 };
    EXPECT_TRUE(wheel.Drop(2)) << "also one in which nobody was";
    EXPECT_FALSE(wheel.Drop(2));
    EXPECT_EQ(wheel.Current(), 3);
    EXPECT_TRUE(wheel.Drop(0));
    EXPECT_FALSE(wheel.Drop(1)) << "Nobody is left.";
    EXPECT_EQ(wheel.RightCount(), 1);
    EXPECT_EQ(wheel.WrongCount(), 1);
}

TEST(Game28, NothingCountsAfterTooManyMistakes)
{
    Game28Controller wheel;
    wheel.cards.assign(5, {});
    wheel.cards[4].textureIndex = 5;
    wheel.pictures = { 1, 2, 3, 4, 5 };
    wheel.allowed = 2;
    for (int card = 0; card < 5; ++card)
        EXPECT_TRUE(wheel.Drop(card));
    EXPECT_EQ(wheel.WrongCount(), 3) << "one more than allowed";
    EXPECT_EQ(wheel.RightCount(), 0);
}

TEST(Game28, RowsThatCannotBeAreCut)
{
    Game28Controller wheel;
    wheel.Deal({ .itemCount = 3, .patternedItemCount = 5 }, textures);
    EXPECT_EQ(wheel.pictures.size(), 3);
    wheel.Deal({ .itemCount = 3, .patternedItemCount = 0 }, textures);
    EXPECT_EQ(wheel.pictures.size(), 1);
}
