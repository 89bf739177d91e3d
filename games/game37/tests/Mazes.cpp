/*
 * Tests the mazes of the tables and the rules of the controller. WayHome finds the shortest way by
 * a search of its own, so that the controller's Way can be held against it.
 */
#include "games/framework/SingleGameManager.h"
#include "games/game37/Game37Node.h"
#include <gtest/gtest.h>

// The ball rolls from open cell to open cell.
static int WayHome(const Game37Controller& maze)
{
    // A breadth-first search: `edge` grows while it is walked through, and -1 in `far` marks a
    // cell not reached yet. If no way leads to the house, -1 is what comes back.
    std::vector<int> far(size_t(maze.Count()), -1), edge { maze.Start() };
    far[maze.Start()] = 0;
    for (size_t i = 0; i < edge.size(); ++i)
        for (const int step : { -maze.Columns(), maze.Columns(), -1, 1 }) {
            const int next = edge[i] + step;
            // A step sideways must stay in its row: with 5 columns, 4 + 1 = 5 would be the first
            // cell of the next row, as 5 / 5 is 1 and 4 / 5 is 0.
            const bool isBeside = std::abs(step) > 1 || next / maze.Columns() == edge[i] / maze.Columns();
            if (next < 0 || next >= maze.Count() || !isBeside || maze.IsHedge(next) || far[next] >= 0)
                continue;
            far[next] = far[edge[i]] + 1;
            edge.push_back(next);
        }
    return far[maze.Home()];
}

TEST(Game37, TheWayHomeGrowsFromLevelToLevel)
{
    const std::vector<Game37ItemModel> mazes =
        RowsOf<Game37ItemModel>(*SingleGameManager::GetGameJsonDataByGameId("Game37MapDataConfig", "37"));
    const Json sizes = *SingleGameManager::GetGameJsonDataByGameId("Game37MapSizeConfig", "37");
    constexpr int ways[] = { 6, 8, 12, 8, 10, 12, 14, 16, 18, 20, 22, 24, 28, 32, 38, 42, 46, 46, 50, 54 };
    for (const Game37Round& round :
        RowsOf<Game37Round>(*SingleGameManager::GetGameJsonDataByGameId("Game37_1PassConfig", "37"))) {
        const Game37Controller maze(mazes.at(size_t(round.Maze()) - 1));
        // Three rounds share a length: rounds 1 to 3 take ways[0], 6 steps, and round 60 takes
        // ways[19], 54 steps.
        EXPECT_EQ(WayHome(maze), ways[(round.roundId - 1) / 3]) << "round " << round.roundId;
        // Way() lists both ends, so 6 steps make 7 cells.
        EXPECT_EQ(std::ssize(maze.Way()), WayHome(maze) + 1) << "round " << round.roundId;
        const Json& size = sizes[size_t(round.mapId) - 1];
        EXPECT_EQ(maze.Rows(), size.TryGetInt("MapRow", 0)) << "round " << round.roundId;
        EXPECT_EQ(maze.Columns(), size.TryGetInt("MapColumn", 0)) << "round " << round.roundId;
    }
}

TEST(Game37, HedgesAreClosedWhereNoneStandsBeside)
{
    using enum RoadType;
    const Game37Controller maze({ .row = 4,
        .rank = 5,
        .itemShows = { 1, 1, 0, 1, 0, //
            1, 0, 0, 0, 0,            //
            1, 1, 1, 0, 0,            //
            0, 0, 1, 0, 0 },
        .startOrEnd = { 0, 0, 1, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0 } });
    // Each piece follows from the hedges beside it: cell 0 has one to the right and one below,
    // which makes the upper left corner, and cell 3 has none and stands alone.
    const std::vector<std::pair<int, RoadType>> pieces { { 0, LeftUp }, { 1, EndpointRight }, { 2, None },
        { 3, Single }, { 5, Straight }, { 10, LeftDown }, { 11, Straight }, { 12, RightUp }, { 17, EndpointDown } };
    for (const auto& [cell, piece] : pieces)
        EXPECT_EQ(maze.Piece(cell), piece) << "cell " << cell;
    // Column 1 of row 1, so 1 * 5 + 1 = 6. The next point lies in the same square, but too far
    // from its middle.
    EXPECT_EQ(maze.Reached({ 1.6f, 1.3f }), 6);
    EXPECT_EQ(maze.Reached({ 1.9f, 1.5f }), -1) << "between two cells";
    EXPECT_EQ(maze.Reached({ 0.5f, 0.5f }), -1) << "a hedge";
    EXPECT_EQ(maze.Reached({ -0.2f, 0.5f }), -1) << "outside";
}
