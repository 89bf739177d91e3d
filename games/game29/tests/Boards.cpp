/*
 * Tests the rules without any scene. The first test plays each board of the tables by following
 * Next, and the second makes single touches on a small board with a gap.
 */
#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game29/Game29Controller.h"
#include <gtest/gtest.h>

static Json TableOf(const char* name) { return *SingleGameManager::GetGameJsonDataByGameId(name, "29"); }

TEST(Game29, EachBoardIsFilledByOneStroke)
{
    const Json boards = TableOf("Game29MapDataConfig"), sizes = TableOf("Game29MapSizeConfig");
    const std::vector<Game29Round> rounds = RowsOf<Game29Round>(TableOf("Game29_1PassConfig"));
    // Catches a board that was added without its round, or a round without its board.
    ASSERT_EQ(rounds.size(), boards.Count());
    for (const Game29Round& round : rounds) {
        Game29Controller board(boards[size_t(round.RoundId) - 1]);
        ASSERT_EQ(board.board.row, sizes[size_t(round.MapConfigId) - 1].TryGetInt("MapColumn", 0));
        // Down has to accept each cell that Next names, from the start to the last leaf. A refusal
        // ends the test and tells the round.
        while (!board.IsWon())
            ASSERT_TRUE(board.Down(board.Next())) << "round " << round.RoundId;
    }
}

// 0 1 2
// 3 . 5
TEST(Game29, TheStrokeIsCutWhereItIsTouched)
{
    Game29Controller rules;
    // The gap at 4 parts the board: from 1 the stroke can reach 0 and 3, or 2 and 5, but not both
    // pairs.
    rules.board = { .row = 3, .rank = 2, .isStart = { 0, 1, 0, 0, 0, 0 }, .isShow = { 1, 1, 1, 1, 0, 1 } };
    rules.start = 1;
    EXPECT_FALSE(rules.Enter(1) || rules.Down(0)) << "it begins with a touch at the start";
    EXPECT_TRUE(rules.Down(1) && rules.Enter(2) && rules.Enter(5));
    EXPECT_FALSE(rules.Enter(5) || rules.Enter(4) || rules.Enter(0)) << "itself, no leaf, too far";
    EXPECT_TRUE(rules.IsStuck());
    EXPECT_EQ(rules.Next(), 1) << "all the way back, since this board has no whole stroke";
    EXPECT_TRUE(rules.Enter(1));
    EXPECT_EQ(rules.selectItems, std::vector { 1 });
}
