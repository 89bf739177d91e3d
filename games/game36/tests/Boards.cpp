#include "games/framework/SingleGameManager.h"
#include "games/game36/Game36Node.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <set>

static Json TableOf(const char* name) { return *SingleGameManager::GetGameJsonDataByGameId(name, "36"); }

TEST(Game36, HalfOfTheWordsAreAsLongAsTheLevelPromises)
{
    const std::vector<Game36Word> all = RowsOf<Game36Word>(TableOf("Game36WordConfig"));
    for (const Game36Round& round : RowsOf<Game36Round>(TableOf("Game36_1PassConfig")))
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            std::set<std::string> words;
            int own = 0;
            for (const Game36Word& word : Game36Controller::Draw(all, round.GroupId, round.TargetNum)) {
                words.insert(word.Name);
                own += word.GroupID == round.GroupId;
                ASSERT_LE(word.GroupID, round.GroupId);
            }
            ASSERT_EQ(int(words.size()), round.TargetNum) << "level " << round.RoundId << ", seed " << seed;
            ASSERT_GE(2 * own, round.TargetNum) << "level " << round.RoundId << ", seed " << seed;
        }
}

TEST(Game36, BlanksAreNotSpelled)
{
    Game36Controller rules { .allchars = "a éb " };
    for (const char* letter : { "a", "é", "b" }) {
        EXPECT_TRUE(rules.IsNext(letter) && !rules.IsNext("c") && !rules.IsDone());
        rules.Spell();
    }
    EXPECT_TRUE(rules.IsDone() && !rules.IsNext("b"));
}
