/*
 * Checks the rounds of the table against the rules of the board, without a scene: each is dealt
 * from 1000 seeds and played through, and a second test gives Possible numbers that don't fit.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game24/Game24Controller.h"
#include "stage/Random.h"
#include <algorithm>
#include <gtest/gtest.h>

static Json TableOf(const char* name) { return *SingleGameManager::GetGameJsonDataByGameId(name, "24"); }

TEST(Game24, EachLostPictureCanBeFound)
{
    const Json sizes = TableOf("Game24MapSizeConfig");
    for (const Game24Round& round : RowsOf<Game24Round>(TableOf("Game24_1PassConfig"))) {
        // MapConfigId counts from 1, the rows of the table from 0.
        const Json& size = sizes[size_t(round.MapConfigId) - 1];
        const int cells = size.TryGetInt("MapRow", 0) * size.TryGetInt("MapColumn", 0);
        // Possible must leave the round as it is: what the table asks for fits the cells.
        ASSERT_EQ(round, round.Possible(cells)) << "round " << round.RoundId;
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE(testing::Message() << "round " << round.RoundId << ", seed " << seed);
            Random::Seed(uint64_t(seed));
            Game24Controller board;
            board.RandomValues(round, cells);
            for (int picture = 0; picture < round.ItemCount; ++picture)
                ASSERT_EQ(std::ranges::count(board.Grid, picture), 1);
            int found = 0;
            for (int cell = 0; cell < cells; ++cell)
                if (!board.IsOver() && board.Find(cell)) {
                    // A found cell is no longer empty and can't be found again, so found counts
                    // each cell once.
                    ASSERT_FALSE(board.IsEmpty(cell) || board.Find(cell));
                    ++found;
                }
            ASSERT_EQ(found, round.Target());
        }
    }
}

TEST(Game24, ARoundThatAsksForTooMuchStillEnds)
{
    const Game24Round none = Game24Round { .ItemCount = 3, .HiddenItemCount = 0 }.Possible(9);
    // Four cells hold four pictures at most, so 12 and 30 both come down to 4.
    const Game24Round tooMany = Game24Round { .ItemCount = 12, .HiddenItemCount = 30 }.Possible(4);
    EXPECT_EQ(none.HiddenItemCount, 1);
    EXPECT_EQ(tooMany.ItemCount, 4);
    EXPECT_EQ(tooMany.HiddenItemCount, 4);
}
