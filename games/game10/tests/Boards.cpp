#include "games/framework/SingleGameManager.h"
#include "games/game10/Game10Node.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <set>

static void CheckThings(const Game10Round& round, const Game10Controller& shelves)
{
    std::set<int> textures, places, rows;
    for (const Game10Controller::Item& item : shelves.items) {
        textures.insert(item.texture);
        if (item.IsMemento()) {
            places.insert(item.rightPlace);
            rows.insert(item.rightPlace / Game10Controller::columns);
        }
    }
    ASSERT_EQ(std::ssize(shelves.items), round.mementoCount + round.interferentCount);
    ASSERT_EQ(textures.size(), shelves.items.size()) << "a picture comes twice";
    ASSERT_EQ(std::ssize(places), round.mementoCount) << "two things have the same place";
    for (const int row : round.rowNeededIndexes)
        ASSERT_TRUE(rows.contains(row)) << "nothing stands on shelf " << row;
}

TEST(Game10, EachLevelCanBeSolved)
{
    constexpr int textures = 16;
    for (const Game10Round& round :
        RowsOf<Game10Round>(*SingleGameManager::GetGameJsonDataByGameId("Game10_1PassConfig", "10")))
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE(fmt::format("level {}, seed {}", round.roundId, seed));
            Random::Seed(uint64_t(seed));
            Game10Controller shelves;
            shelves.GenerateItems(round, textures);
            CheckThings(round, shelves);
            shelves.Shuffle();
            ASSERT_FALSE(shelves.CanSubmit());
            for (int item = 0; item < round.mementoCount; ++item)
                ASSERT_TRUE(shelves.Put(item, shelves.items[item].rightPlace));
            ASSERT_TRUE(shelves.IsSolved());
            if (!shelves.waiting.empty() && shelves.IsFree(0)) {
                shelves.Put(shelves.waiting.front(), 0);
                ASSERT_FALSE(shelves.IsSolved()) << "something stands there that was not there before";
            }
        }
}

TEST(Game10, RoundsThatAskForTooMuchAreCut)
{
    struct Case {
        Game10Round round;
        int mementoes, all;
    };
    for (const Case& one : {
             Case { { .rowCount = 1, .mementoCount = 5, .rowNeededIndexes = { 0, 0, 0, 0 } }, 3, 3 },
             Case { { .rowCount = 2, .mementoCount = 2, .rowNeededIndexes = { 7, 0, 1, 1 } }, 2, 2 },
             Case { { .rowCount = 4, .mementoCount = 9, .interferentCount = 9 }, 9, 16 },
         }) {
        Game10Controller shelves;
        shelves.GenerateItems(one.round, 16);
        EXPECT_EQ(std::ranges::count_if(shelves.items, &Game10Controller::Item::IsMemento), one.mementoes);
        EXPECT_EQ(std::ssize(shelves.items), one.all);
        EXPECT_TRUE(shelves.IsSolved());
    }
}
