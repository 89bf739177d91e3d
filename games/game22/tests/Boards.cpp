/*
 * Checks the boards in the game's tables and the rules for a path on them. The first test plays a
 * safe way on each board and counts the boards for each level; the second tries fixed ways of
 * drawing on all boards, so that no habit replaces watching. The last one walks a small board cell
 * by cell, without a table.
 */
#include "games/framework/GameMap.h"
#include "games/framework/SingleGameManager.h"
#include "games/game22/Game22Node.h"
#include <bit>
#include <cmath>
#include <fmt/format.h>
#include <gtest/gtest.h>
#include <map>
#include <tuple>

static Json Table22(std::string_view name) { return *SingleGameManager::GetGameJsonDataByGameId(name, "22"); }

TEST(Game22, EachLevelHasBoardsWithASafeWay)
{
    const GameMap sizes(MapSizeTable(22), 1080);
    std::map<std::pair<int, int>, int> count; // by size and bombs
    const Json boards = Table22("Game22MapDataConfig");
    for (const Json& row : boards.Rows()) {
        SCOPED_TRACE(row.Write());
        const int size = int(row.TryGetInt("MapConfigId", 0)), bombs = int(row.TryGetInt("BombsNum", 0));
        const GameMapModel& model = sizes.GetTargetMapData(size);
        std::vector<int> data;
        // Each character but the comma is a cell of its own: "2,0,1" gives 2, 0, 1. A code of two
        // digits would become two cells, and the size check below would fail.
        for (const char code : row.TryGetString("MapData", ""))
            if (code != ',')
                data.push_back(code - '0');
        ASSERT_EQ(std::ssize(data), model.mapRow * model.mapColumn);
        ASSERT_EQ(model.mapRow, model.mapColumn) << "It turns by a quarter.";
        ASSERT_EQ(std::ranges::count(data, Game22Controller::Bomb), bombs);
        ASSERT_EQ(std::ranges::count(data, Game22Controller::Start), 1);
        ASSERT_EQ(std::ranges::count(data, Game22Controller::End), 1);
        Game22Controller board;
        board.SetMap(model.mapColumn, data);
        const std::vector<int> way = board.SafeWay();
        ASSERT_GE(way.size(), 4);
        ASSERT_TRUE(board.Press(way.front()));
        // Press has put the first cell on the path, so entering it again must change nothing and
        // give false; each later cell must give true.
        for (const int cell : way)
            ASSERT_EQ(board.Enter(cell), cell != way.front());
        ASSERT_TRUE(board.IsComplete());
        ASSERT_EQ(board.BombsOnPath(), 0);
        ++count[{ size, bombs }];
    }
    // A size and number of bombs that no board has is counted as 0 here, so such a level fails
    // too.
    for (const Game22Round& round : RowsOf<Game22Round>(Table22("Game22_1PassConfig")))
        EXPECT_GE((count[{ round.mapConfigId, round.bombNum }]), 6) << "level " << round.roundId;
}

// Who always draws the same way, as seen from the start, must not get past the bombs of most boards.
TEST(Game22, NoWayIsAlwaysSafe)
{
    std::map<std::pair<int, int>, int> count;             // of boards, by size and bombs
    std::map<std::tuple<int, int, unsigned>, int> passes; // and by the way
    for (const Game22Map& map : RowsOf<Game22Map>(Table22("Game22MapDataConfig"))) {
        const std::vector<int>& cells = map.mapData;
        const int side = int(std::lround(std::sqrt(double(cells.size()))));
        const int start = int(std::ranges::find(cells, Game22Controller::Start) - cells.begin());
        // Both steps lead away from the start, which has to lie in a corner. With side 3, a start
        // at 8 gives -3 and -1.
        const int down = start < side ? side : -side, across = start % side == 0 ? 1 : -1;
        // Thus one number means the same way as seen from each corner. Way 3 goes 1, 2, 5, 8 from
        // corner 0, and 5, 8, 7, 6 from corner 2.
        const bool isTurned = (down > 0) != (across > 0); // There the clockwise way leads down first.
        ++count[{ map.mapConfigId, map.bombsNum }];
        // Each bit is one step, and as many must be set as not, to reach the opposite corner. With
        // side 3 that leaves 6 of 16 numbers.
        for (unsigned way = 0; way < 1u << (2 * side - 2); ++way) {
            if (std::popcount(way) != side - 1)
                continue;
            int at = start, bombs = 0;
            for (int step = 0; step < 2 * side - 2; ++step) {
                at += bool(way >> step & 1) != isTurned ? across : down;
                bombs += cells[at] == Game22Controller::Bomb;
            }
            passes[{ map.mapConfigId, map.bombsNum, way }] += bombs == 0;
        }
    }
    // Doubled rather than halved, so odd counts come out right: of 7 boards a way may pass 3, not
    // 4.
    for (const auto& [key, safe] : passes) {
        const auto [size, bombs, way] = key;
        EXPECT_LE(safe * 2, (count[{ size, bombs }])) << size << ", " << bombs << " bombs, way " << way;
    }
}

TEST(Game22, APathGoesFromNeighbourToNeighbourAndBack)
{
    Game22Controller board;
    // Cells are numbered row by row: the start is 0, a bomb lies on 3, and the end is 8.
    board.SetMap(3, { 2, 0, 0, 1, 0, 0, 0, 0, 3 });
    EXPECT_FALSE(board.Press(1)) << "It begins at the start.";
    EXPECT_FALSE(board.Enter(1));
    EXPECT_TRUE(board.Press(0));
    EXPECT_FALSE(board.Enter(4)) << "not across a corner";
    EXPECT_TRUE(board.Enter(3));
    EXPECT_TRUE(board.Enter(4));
    EXPECT_EQ(board.BombsOnPath(), 1);
    EXPECT_FALSE(board.Enter(8)) << "The end is no neighbour, and the path stays.";
    // A cell that is already on the path need not be a neighbour of the last one; the path is cut
    // back to it.
    EXPECT_TRUE(board.Enter(0)) << "Back to the start: the bomb is left out.";
    EXPECT_EQ(board.selectItems, std::vector { 0 });
    for (const int cell : { 1, 2, 5, 8 })
        EXPECT_TRUE(board.Enter(cell));
    EXPECT_TRUE(board.IsComplete());
    EXPECT_EQ(board.BombsOnPath(), 0);
    // Their numbers differ by 1 only, so the difference alone does not make neighbours.
    EXPECT_FALSE(board.IsNeighbour(2, 3)) << "the end of a row, and the next one";
}
