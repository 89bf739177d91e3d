/*
 * Checks the controller alone, without scroll or leaves on screen. The first test plays each round
 * of a table with 200 seeds and tries every leaf once; the second uses a small poem with uneven
 * sentences and marks.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game34/Game34Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <set>

static Json Rows(const char* table) { return *SingleGameManager::GetGameJsonDataByGameId(table, "34"); }

TEST(Game34, LeavesFillEachGapOfAPoemAndNoOtherFits)
{
    Game34Controller game(RowsOf<Game34Poem>(Rows("Game34PoetryLibrary")));
    for (const Game34Round& round : RowsOf<Game34Round>(Rows("Game34_1PassConfig")))
        for (int seed = 0; seed < 200; ++seed) {
            SCOPED_TRACE("level " + std::to_string(round.roundId) + ", seed " + std::to_string(seed));
            // A fixed seed lets a failed case be repeated from the number in the trace.
            Random::Seed(uint64_t(seed));
            game.Open(round.poemGroup);
            int filled = 0;
            while (!game.IsLastGroup()) {
                game.NextGroup(round.spaceCount);
                // Each group is expected to have four sentences, so 2 gaps in each make 8.
                ASSERT_EQ(game.EmptyLeft(), 4 * round.spaceCount);
                int wrong = 0;
                std::set<std::string> others;
                for (const std::string& leaf : game.leaves) {
                    if (const int gap = game.Find(leaf); gap >= 0) {
                        // Filled at once, so a character that hangs twice has to find a second
                        // gap.
                        game.Fill(gap);
                        ++filled;
                    } else {
                        ++wrong;
                        others.insert(leaf);
                    }
                }
                ASSERT_EQ(game.EmptyLeft(), 0);
                ASSERT_EQ(wrong, 4);
                ASSERT_EQ(others.size(), 4) << "the same wrong one twice";
            }
            ASSERT_EQ(filled, round.spaceCount * int(game.sentences.size()));
        }
}

TEST(Game34, SentencesMayDifferInLengthAndMarksAreNeverMissing)
{
    Game34Controller game({ { .PoetryID = 1,
        .Content = "一、二；三，四五六七八九。天地人，日月。",
        .Subsection = { "first", "second", "third" } } }); // The last one has no sound, and is left out.
    game.Open(1);
    constexpr int all = 9, characters = 3 + 6 + 3;
    // Nine gaps are asked of sentences with 3, 6 and 3 characters, so each gives all it has: 12
    // and not 27.
    EXPECT_EQ(game.GapsOf(all), characters);
    game.NextGroup(all);
    EXPECT_TRUE(game.IsLastGroup());
    EXPECT_EQ(game.EmptyLeft(), characters);
    for (const std::string& leaf : game.leaves)
        EXPECT_TRUE(leaf != "、" && leaf != "；") << leaf;
    // Counted from 0, so this is the third sentence.
    EXPECT_EQ(game.characters.back().line, 2);
}
