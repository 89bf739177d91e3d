/*
 * Plays the levels of a Game3 table on the controller alone, a thousand seeds each. It fills the
 * pond until nobody else may come up, taps each pad as it wants, and ends its time, after which
 * there must be room again.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game3/Game3Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <set>

using Tap = Game3Controller::Tap;

// Whoever comes up is alone on its pad, never more than allowed, and wants as many taps as it shows.
TEST(Game3, EachWantsItsTaps)
{
    for (const Game3Round& round :
        RowsOf<Game3Round>(*SingleGameManager::GetGameJsonDataByGameId("Game3_1PassConfig", "3")))
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE(testing::Message() << "level " << round.roundId << ", seed " << seed);
            Random::Seed(uint64_t(seed));
            Game3Controller pond;
            pond.NewRound(round);
            std::set<int> out;
            for (int pad = pond.TryMakeNewItem(); pad != Game3Controller::none; pad = pond.TryMakeNewItem())
                ASSERT_TRUE(out.insert(pad).second);
            ASSERT_EQ(std::ssize(out), round.maxItemCountAllowed);
            for (const int pad : out) {
                const int wanted = pond.Wants(pad);
                // If 2 are wanted, this runs once for First and the tap below gives Right. For 1
                // or a negative number it doesn't run, and a negative one must give Wrong.
                for (int more = wanted; more > 1; --more)
                    ASSERT_EQ(pond.OnClick(pad), Tap::First);
                ASSERT_EQ(pond.OnClick(pad), wanted < 0 ? Tap::Wrong : Tap::Right);
                ASSERT_EQ(pond.OnClick(pad), Tap::Ignored);
                pond.OnTimeOver(pad);
            }
            ASSERT_NE(pond.TryMakeNewItem(), Game3Controller::none);
        }
}
