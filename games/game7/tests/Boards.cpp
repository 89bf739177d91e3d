#include "games/framework/SingleGameManager.h"
#include "games/game7/Game7Node.h"
#include "stage/Random.h"
#include <algorithm>
#include <fmt/format.h>
#include <gtest/gtest.h>

// How many ways there are to fill the rest; two are enough to know.
static int Solutions(Game7Controller& board)
{
    const auto gap = std::ranges::find(board.inputNum, 0);
    if (gap == board.inputNum.end())
        return board.IsWon();
    int found = 0;
    for (*gap = 1; *gap <= board.palaceNum && found < 2; ++*gap)
        if (!board.IsClash(int(gap - board.inputNum.begin())))
            found += Solutions(board);
    *gap = 0;
    return found;
}

TEST(Game7, TheBoardsOfEachLevelHaveOneSolution)
{
    for (const Game7Round& round :
        RowsOf<Game7Round>(*SingleGameManager::GetGameJsonDataByGameId("Game7_1PassConfig", "7")))
        for (int seed = 0; seed < 300; ++seed) {
            SCOPED_TRACE(fmt::format("level {}, seed {}", round.roundId, seed));
            Random::Seed(uint64_t(seed));
            Game7Controller board;
            board.CreateGame(round);
            ASSERT_EQ(board.Count() - std::ranges::count(board.inputNum, 0), round.knownCount);
            for (int color = 0; color < round.palaceCount; ++color)
                ASSERT_EQ(std::ranges::count(board.groupIndex, color), round.palaceCount);
            ASSERT_EQ(Solutions(board), 1);
            board.inputNum = board.answerNum;
            ASSERT_TRUE(board.IsWon());
        }
}

// Else a look along the rows alone, or the columns, would fill a large board.
TEST(Game7, GapsOfLargeBoardsAreSeldomAloneInTheirRowColumnOrColour)
{
    for (const int knownCount : { 28, 27, 26 }) {
        int gaps = 0, alone[3] {};
        for (int seed = 0; seed < 100; ++seed) {
            Random::Seed(uint64_t(seed));
            Game7Controller board;
            board.CreateGame({ .palaceCount = 6, .knownCount = knownCount });
            int inPart[3][6] {};
            for (int cell = 0; cell < board.Count(); ++cell)
                for (int kind = 0; const int part : { cell / 6, cell % 6, board.groupIndex[cell] })
                    inPart[kind++][part] += board.inputNum[cell] == 0;
            gaps += board.Count() - knownCount;
            for (int kind = 0; kind < 3; ++kind)
                alone[kind] += int(std::ranges::count(inPart[kind], 1));
        }
        for (const int count : alone)
            EXPECT_LT(count * 4, gaps) << knownCount;
    }
}

TEST(Game7, AFullRowColumnOrColourIsTold)
{
    Game7Controller board; // Each colour is a row.
    board.Place({ 0, 0, 0, 1, 1, 1, 2, 2, 2 }, { 1, 2, 3, 2, 3, 1, 3, 1, 2 }, { 0, 4 });
    EXPECT_EQ(board.Next(), 4);
    board.inputNum[4] = 1;
    EXPECT_EQ(board.Next(), 4) << "a mistake comes first";
    EXPECT_TRUE(board.Completed(4).empty());
    board.inputNum[4] = 3;
    EXPECT_EQ(board.Completed(4), (std::vector { 3, 4, 5, 1, 4, 7, 3, 4, 5 }));
    EXPECT_EQ(board.Next(), 0);
}

TEST(Game7, ColoursMayWind)
{
    Random::Seed(1);
    Game7Controller board;
    board.CreateGame({ .palaceCount = 6, .knownCount = 24, .isGroup = true }, true);
    for (int color = 0; color < 6; ++color)
        EXPECT_EQ(std::ranges::count(board.groupIndex, color), 6);
    EXPECT_EQ(Solutions(board), 1);
}

TEST(Game7, OtherSizesHaveBoardsToo)
{
    for (const int side : { 2, 5, 7 }) {
        Game7Controller board;
        board.CreateGame({ .palaceCount = side, .knownCount = side * side - side });
        EXPECT_EQ(std::ranges::count(board.inputNum, 0), side);
        EXPECT_EQ(Solutions(board), 1);
    }
}
