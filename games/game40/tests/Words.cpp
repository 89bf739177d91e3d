#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game40/Game40Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <map>

static Json Rows(const char* table) { return *SingleGameManager::GetGameJsonDataByGameId(table, "40"); }

TEST(Game40, OnlyWhatIsToBeFoundHasNoPartner)
{
    Game40Controller game(RowsOf<Game40Word>(Rows("Game40GroupConfig")));
    for (const Game40Round& round : RowsOf<Game40Round>(Rows("Game40_1PassConfig")))
        for (const int group : round.Groups())
            for (int seed = 0; seed < 100; ++seed) {
                SCOPED_TRACE("level " + std::to_string(round.roundId) + ", seed " + std::to_string(seed));
                Random::Seed(uint64_t(seed));
                game.Deal(group, round.targetNum, round.pageNum, seed % 2);
                std::map<int, int> count;
                for (const int word : game.pictures)
                    count[word] += word != Game40Controller::none;
                for (int place = 0; place < std::ssize(game.pictures); ++place) {
                    const int word = game.pictures[place];
                    ASSERT_EQ(game.IsTarget(place), word != Game40Controller::none && count[word] == 1);
                    ASSERT_TRUE(word == Game40Controller::none
                        || game.IsTarget(place) == (game.PartnerOf(place) == Game40Controller::none));
                }
                ASSERT_EQ(std::ssize(game.targets), round.targetNum);
                for (const int place : game.targets) {
                    ASSERT_FALSE(game.IsDone());
                    game.Find(place);
                }
                ASSERT_TRUE(game.IsDone());
            }
}

TEST(Game40, ANewPageAsksForNewWords)
{
    constexpr int animals = 1;
    for (int seed = 0; seed < 100; ++seed) {
        Random::Seed(uint64_t(seed));
        Game40Controller game(RowsOf<Game40Word>(Rows("Game40GroupConfig")));
        std::set<int> asked;
        for (int page = 0; page < 3; ++page) {
            game.Deal(animals, 1, 4, false);
            const int place = game.targets.front();
            ASSERT_TRUE(asked.insert(game.pictures[place]).second) << "seed " << seed;
            game.Find(place);
        }
    }
}

TEST(Game40, AWordIsKnownHoweverItIsWritten)
{
    const Game40Word pear { .Name = "pear", .SoundedLike = "pears pair café" };
    for (const auto& [heard, isIt] : std::map<std::string, bool> { { "Pear.", true }, { "It's a PAIR!", true },
             { "pearl", false }, { "", false }, { "apple", false }, { "café。", true }, { "caf", false } })
        EXPECT_EQ(pear.WasSaid(heard), isIt) << heard;
}
