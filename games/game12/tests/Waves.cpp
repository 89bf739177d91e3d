#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game12/Game12Controller.h"
#include "stage/Random.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <set>

// Plays a round and calls `look` with each wave and all that were tapped before it.
template <class Look> static void Play(const Game12Round& round, int animals, int places, Look&& look)
{
    Game12Controller controller;
    controller.FirstRefresh(round, animals, places);
    std::set<int> tapped;
    for (int found = 0; found < round.targetNumber; controller.Refresh()) {
        look(controller.guests, tapped);
        for (const Game12Guest guest : controller.guests)
            if (!guest.isClick && !controller.IsWaveOver()) {
                ASSERT_TRUE(controller.OnClick(guest.place));
                ASSERT_FALSE(controller.OnClick(guest.place)) << "the same animal again";
                tapped.insert(guest.animal);
                ++found;
            }
        ASSERT_TRUE(controller.IsWaveOver()) << "too few were new";
    }
}

TEST(Game12, EachWaveCanBeFinishedByAnimalsThatWereNotTapped)
{
    for (const Game12Round& round :
        RowsOf<Game12Round>(*SingleGameManager::GetGameJsonDataByGameId("Game12_1PassConfig", "12")))
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            int wave = 0;
            Play(round, 43, 20, [&](const std::vector<Game12Guest>& guests, const std::set<int>& tapped) {
                std::set<int> places, animals;
                int fresh = 0;
                for (const Game12Guest& guest : guests) {
                    places.insert(guest.place);
                    animals.insert(guest.animal);
                    fresh += !guest.isClick;
                    ASSERT_EQ(guest.isClick, tapped.contains(guest.animal));
                }
                const size_t size = size_t(std::min(round.clickCount + 2 + wave++, 20));
                ASSERT_EQ(animals.size(), size) << "level " << round.roundId << ", seed " << seed;
                ASSERT_EQ(places.size(), size);
                // All others are old friends, as far as there are any.
                ASSERT_EQ(fresh, std::clamp(round.rightClickCountAtLeast, int(size) - int(tapped.size()), int(size)));
            });
        }
}

TEST(Game12, WhenNobodyIsNewAnyMoreAllAre)
{
    const Game12Round round { .clickCount = 2, .rightClickCountAtLeast = 2, .targetNumber = 20 };
    int anew = 0;
    Play(round, 9, 9, [&](const std::vector<Game12Guest>& guests, std::set<int>& tapped) {
        if (tapped.size() < 8)
            return;
        tapped.clear();
        ++anew;
        EXPECT_FALSE(guests.front().isClick);
    });
    EXPECT_EQ(anew, 2);
}
