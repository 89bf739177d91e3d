/*
 * Checks the rules of the sliding blocks on small boards made by hand, then plays through the
 * configured boards. A block is given as row, column, width and height, and the first one is the
 * one that has to leave.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game26/Game26Controller.h"
#include <gtest/gtest.h>

using Cell = Game26Controller::Cell;
using Chess = Game26Controller::Chess;

TEST(Game26, ABlockSlidesAlongItsLengthUntilAnotherOne)
{
    Game26Controller board;
    // Block 0 covers columns 1 and 2 of row 2. Block 2 stands at its left in column 0, and block 1
    // in column 4 leaves it one free cell to the right.
    board.Load(6, 6, { 2, 5 }, { { 2, 1, 2, 1 }, { 1, 4, 1, 2 }, { 0, 0, 1, 3 } });
    EXPECT_EQ(board.RangeOf(0).least, 0);
    EXPECT_EQ(board.RangeOf(0).most, 1);
    EXPECT_EQ(board.RangeOf(1).least, -1);
    EXPECT_EQ(board.RangeOf(1).most, 3);
    EXPECT_FALSE(board.CanLeave());
    // Block 1 goes from rows 1 and 2 to rows 3 and 4, which clears row 2 up to the gate.
    board.Move(1, 2);
    EXPECT_TRUE(board.CanLeave());
}

TEST(Game26, ItLeavesThroughTheGateAlone)
{
    const struct {
        const char* what;
        Cell exit;
        Chess target;
        bool canLeave;
    } cases[] = {
        { "to the right", { 2, 5 }, { 2, 0, 2, 1 }, true },
        { "to the left", { 2, 0 }, { 2, 3, 2, 1 }, true },
        { "upwards", { 0, 3 }, { 3, 3, 1, 2 }, true },
        { "downwards", { 5, 3 }, { 1, 3, 1, 2 }, true },
        { "an upright one not to the side", { 2, 5 }, { 1, 3, 1, 2 }, false },
    };
    for (const auto& one : cases) {
        Game26Controller board;
        board.Load(6, 6, one.exit, { one.target });
        EXPECT_EQ(board.CanLeave(), one.canLeave) << one.what;
    }
    Game26Controller board;
    // The cell lies inside the board, and a gate must be at its edge.
    EXPECT_THROW(board.Load(6, 6, { 2, 3 }, {}), std::invalid_argument);
}

TEST(Game26, AWayOutIsFoundOnLargeBoardsToo)
{
    Game26Controller board; // The animal lies before a gate in the corner, behind three gates of two blocks each.
    board.Load(10, 10, { 0, 9 },
        { { 0, 0, 2, 1 }, { 0, 3, 1, 2 }, { 2, 3, 1, 3 }, { 0, 5, 1, 2 }, { 2, 5, 1, 3 }, { 0, 7, 1, 2 },
            { 2, 7, 1, 3 }, { 9, 0, 3, 1 }, { 9, 4, 3, 1 }, { 8, 0, 2, 1 }, { 7, 0, 1, 2 }, { 5, 0, 1, 2 },
            { 5, 9, 1, 3 } });
    // A corner gate could open upwards or to the right; the lying block decides for the right.
    EXPECT_EQ(board.outwards.column, 1);
    // Two moves for each gate: the lower block must go down before the upper one can follow.
    EXPECT_EQ(board.StepsLeft(), 6);
    for (int steps = 6; steps > 0; --steps) {
        const Game26Controller::Step next = board.Next();
        board.Move(next.chess, next.by);
        EXPECT_EQ(board.StepsLeft(), steps - 1);
    }
    EXPECT_TRUE(board.CanLeave());
}

TEST(Game26, EachBoardCanBeWonAndAsksForMoreThanEarlierOnes)
{
    const auto puzzles = SingleGameManager::GetGameJsonDataByGameId("Game26DataConfig", "26");
    int most = 0;
    for (const Json& puzzle : puzzles->Rows()) {
        const int id = puzzle.TryGetInt("RoundID", -1);
        Game26Controller board;
        board.Load(puzzle, puzzle.TryGetInt("MapLength", 0));
        for (size_t i = 0; i < board.chesses.size(); ++i) { // None lies on another.
            const Chess chess = board.chesses[i];
            // The block is taken out while its own cells are tested, or it would be in its own
            // way. It goes back to the same index, so the order of the blocks stays as loaded.
            board.chesses.erase(board.chesses.begin() + long(i));
            for (int cell = 0; cell < std::max(chess.width, chess.height); ++cell)
                EXPECT_TRUE(board.IsFree(chess.IsLeftRight() ? Cell { chess.row, chess.column + cell }
                                                             : Cell { chess.row + cell, chess.column }))
                    << "board " << id;
            board.chesses.insert(board.chesses.begin() + long(i), chess);
        }
        const int steps = board.StepsLeft();
        // Board 0 needs two steps at least and sets no mark for the next one. After it a board may
        // need as many steps as the one before, but not fewer.
        ASSERT_GE(steps, id == 0 ? 2 : most) << "board " << id;
        most = id == 0 ? 0 : steps;
    }
    EXPECT_EQ(most, 12);
}
