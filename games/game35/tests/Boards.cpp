#include "games/game35/Game35Controller.h"
#include "stage/Random.h"
#include <algorithm>
#include <gtest/gtest.h>

using Cell = Game35Controller::Cell;

static std::optional<int> Draw(Game35Controller& board, const std::vector<Cell>& way)
{
    board.Press(way.front());
    for (Cell cell : way)
        board.Enter(cell);
    return board.Release();
}

TEST(Game35, EachWordCanBeDrawnInAnyOrder)
{
    constexpr struct {
        int side, words;
    } sizes[] = { { 5, 2 }, { 5, 5 }, { 6, 6 }, { 7, 8 } };
    for (uint64_t seed = 0; seed < 1000; ++seed)
        for (const auto [side, count] : sizes) {
            Random::Seed(seed);
            Game35Controller board;
            board.NewBoard(side, side, count);
            ASSERT_EQ(int(board.Words().size()), count);
            for (int left = count; left > 0; --left) {
                int next = Random::Below(count);
                while (!board.Words()[next].isThere)
                    next = (next + 1) % count;
                const auto& cells = board.Words()[next].cells;
                for (Cell cell : cells) {
                    ASSERT_TRUE(cell.row >= 0 && cell.row < side && cell.column >= 0 && cell.column < side) << seed;
                    ASSERT_EQ(board.WordAt(cell), next) << seed;
                }
                ASSERT_EQ(Draw(board, { cells.rbegin(), cells.rend() }), Game35Controller::wrong);
                ASSERT_EQ(Draw(board, { cells.begin(), cells.end() }), next) << seed;
                board.Remove(next);
            }
        }
}

TEST(Game35, WhoCannotReadMeetsAnotherLineOfFour)
{
    for (uint64_t seed = 0; seed < 300; ++seed) {
        Random::Seed(seed);
        Game35Controller board;
        board.NewBoard(5, 5, 2);
        int mistakes = 0;
        for (int row = 0; row < 5; ++row)
            for (int column = 0; column < 5; ++column)
                for (const Cell way : { Cell { 0, 1 }, Cell { 1, 0 } }) {
                    std::vector<Cell> line;
                    for (int i = 0; i < 4; ++i)
                        line.push_back({ row + i * way.row, column + i * way.column });
                    mistakes += Draw(board, line) == Game35Controller::wrong && board.IsMistake();
                }
        ASSERT_GT(mistakes, 0) << seed;
    }
}

TEST(Game35, AnIdiomFromItsEndOrTooShortIsNoMistake)
{
    Game35Controller board; // The second one stands beside the first.
    board.Lay(5, 5,
        { { { { { 4, 0 }, { 4, 1 }, { 4, 2 }, { 4, 3 } } } }, { { { { 4, 4 }, { 3, 4 }, { 2, 4 }, { 1, 4 } } } } });
    const struct {
        std::vector<Cell> line;
        bool isMistake;
    } cases[] = {
        { { { 4, 3 }, { 4, 2 }, { 4, 1 }, { 4, 0 } }, false },
        { { { 4, 0 }, { 4, 1 }, { 4, 2 } }, false },
        { { { 4, 1 }, { 4, 2 }, { 4, 3 }, { 4, 4 } }, true },
    };
    for (const auto& one : cases) {
        EXPECT_EQ(Draw(board, one.line), Game35Controller::wrong);
        EXPECT_EQ(board.IsMistake(), one.isMistake) << one.line.size();
    }
}

TEST(Game35, TheFingerMayGoBackButNotTurn)
{
    Game35Controller board;
    board.Lay(5, 5,
        { { { { { 4, 0 }, { 4, 1 }, { 4, 2 }, { 4, 3 } } } }, { { { { 3, 2 }, { 2, 2 }, { 1, 2 }, { 0, 2 } } } } });
    EXPECT_EQ(Draw(board, { { 4, 0 }, { 4, 1 }, { 4, 2 }, { 4, 1 }, { 4, 2 }, { 4, 3 } }), 0);
    EXPECT_EQ(Draw(board, { { 4, 0 } }), Game35Controller::wrong);
    EXPECT_FALSE(Draw(board, { { 4, 1 }, { 4, 2 }, { 3, 2 }, { 2, 2 } }));
    EXPECT_EQ(Draw(board, { { 4, 0 }, { 3, 0 }, { 4, 2 }, { 4, 1 }, { 4, 2 }, { 4, 3 } }),
        0); // Empty and far cells are passed over.
    board.Remove(0);
    EXPECT_EQ(board.Words()[1].cells.front().row, 4);
}
