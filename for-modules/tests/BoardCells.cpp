/*
 * Checks steps, neighbours, ways and joined lines on a board of two rows and three columns with
 * one gap.
 */
#include "for-modules/BoardCells.h"
#include <gmock/gmock.h>

// 0 1 2
// 3 4 5    where the 4 is missing
static const BoardCells board { 2, 3, [](int cell) { return cell != 4; } };

TEST(BoardCells, EndAtTheEdgeAndAtGaps)
{
    EXPECT_EQ(board.Next(1, BoardWay::Right), 2);
    EXPECT_EQ(board.Next(2, BoardWay::Right), std::nullopt); // 3 lies in the next row.
    EXPECT_EQ(board.Next(1, BoardWay::Down), std::nullopt);
    // Above 5 lies 2. To its left is the gap, and the other two sides are edges.
    EXPECT_THAT(board.Around(5), testing::ElementsAre(2));
    EXPECT_THROW(board.Next(6, BoardWay::Up), std::out_of_range);
    EXPECT_THROW(BoardCells().Next(0, BoardWay::Up), std::out_of_range);
}

TEST(BoardCells, TellTheWayToANeighbour)
{
    EXPECT_EQ(board.WayTo(3, 0), BoardWay::Up);
    EXPECT_THROW(board.WayTo(2, 3), std::invalid_argument);
    EXPECT_EQ(board.NameOfWay(3, 0), "Up");
    // Where WayTo throws, NameOfWay answers with a word.
    EXPECT_EQ(board.NameOfWay(2, 3), "Default");
}

TEST(BoardCells, LinesGoFromNeighbourToNeighbour)
{
    // A line may turn back to a cell it has left.
    EXPECT_TRUE(board.AreJoined({ 0, 1, 0 }));
    EXPECT_THROW(board.AreJoined({ 0 }), std::exception);
}
