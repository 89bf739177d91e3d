#include "games/framework/SingleGameManager.h"
#include "games/game32/Game32Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>

using Rules = Game32Controller;

static Rules::Traced Trace(Rules& rules, const std::vector<int>& cells)
{
    rules.Begin(cells.front());
    for (const int cell : cells)
        rules.Enter(cell);
    return rules.End();
}

TEST(Game32, EachWordOfALevelWindsThroughABoardAndIsFoundThere)
{
    const auto table = [](const char* name) { return *SingleGameManager::GetGameJsonDataByGameId(name, "32"); };
    std::vector<std::string> library;
    const Json words = table("Game32WordLibrary"), sizes = table("Game32MapSizeConfig");
    for (const Json& row : words.Rows())
        library.push_back(row["Word"].Text());
    for (const Game32Round& round : RowsOf<Game32Round>(table("Game32_1PassConfig"))) {
        const Json& size = sizes[round.mapId - 1];
        for (int seed = 0; seed < 100; ++seed) {
            Random::Seed(uint64_t(seed));
            Rules rules;
            const int rows = size.TryGetInt("RowCount", 0), columns = size.TryGetInt("ColumnCount", 0);
            ASSERT_EQ(rules.Draw(round, library, rows, columns), round.Target()) << "level " << round.roundId;
            int found = 0;
            while (rules.NextBoard()) {
                for (Rules::Traced traced = Rules::Traced::Found; traced == Rules::Traced::Found; ++found) {
                    std::string read;
                    for (const int cell : rules.PathOf(rules.asked))
                        read += rules.cells[cell].letter;
                    ASSERT_EQ(read, rules.Word());
                    traced = Trace(rules, rules.PathOf(rules.asked));
                    ASSERT_NE(traced, Rules::Traced::Wrong) << "level " << round.roundId << ", seed " << seed;
                }
            }
            ASSERT_EQ(found, round.Target()) << "level " << round.roundId << ", seed " << seed;
        }
    }
}

TEST(Game32, ALineGoesFromNeighbourToNeighbourAndBackAgain)
{
    Rules rules;
    rules.Set({ "gfc", "mia", "hst" }, { "fish", "cat" });
    EXPECT_EQ(Trace(rules, { 6, 7, 4, 1 }), Rules::Traced::Backwards);
    rules.Begin(1);
    for (const int cell : { 5, 4, 3, 4, 7, 8, 7 }) // a corner, a way out and back, another one
        rules.Enter(cell);
    EXPECT_EQ(rules.line, (std::vector { 1, 4, 7 }));
    rules.Enter(6);
    EXPECT_EQ(rules.End(), Rules::Traced::Found);
    rules.Begin(4); // is found: no line begins there
    rules.Enter(5);
    EXPECT_EQ(rules.End(), Rules::Traced::Wrong);
    EXPECT_EQ(Trace(rules, { 2, 5, 8 }), Rules::Traced::BoardDone);
}
