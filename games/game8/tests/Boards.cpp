/*
 * Plays the rules of Game8Controller without a stage, by the calls a finger would cause: Press,
 * Enter for each further tile, Release. Generated boards are solved with the pipes the controller
 * itself kept as their solution, small fixed ones are drawn on by hand and their Lines compared.
 * Each case gets a controller of its own, so no pipe is left over from the one before.
 */
#include "games/game8/Game8Controller.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <numeric>

using Line = Game8Controller::Line;

// Draws a pipe with the finger, and tells whether the last tile has finished it.
static bool Draw(Game8Controller& board, const Line& way)
{
    // Each Enter overwrites this, so the last tile alone decides. A way of one tile gives false,
    // and an empty one is not allowed, as front() needs a tile.
    bool isFinished = false;
    board.Press(way.front());
    for (size_t i = 1; i < way.size(); ++i)
        isFinished = board.Enter(way[i]);
    board.Release();
    return isFinished;
}

TEST(Game8, EachBoardCanBeWonByItsOwnPipes)
{
    constexpr struct {
        int rows, columns, lines;
    } boards[] = { { 2, 2, 2 }, { 3, 4, 3 }, { 4, 4, 4 }, { 5, 5, 3 }, { 6, 6, 4 }, { 7, 7, 1 }, { 6, 7, 7 },
        { 7, 7, 8 } };
    for (const auto [rows, columns, lines] : boards) {
        std::vector<int> colors(size_t(lines), 0);
        // Colours start at 2, so three pipes have 2, 3 and 4. A colour is thus never equal to its
        // place in the list, and mixing up the two would show.
        std::iota(colors.begin(), colors.end(), 2);
        for (int seed = 0; seed < (lines == 1 ? 3 : 100); ++seed) {
            // Seeded before the board is made, so that the seed in a failure message brings back
            // the same board.
            Random::Seed(uint64_t(seed));
            Game8Controller board;
            board.GenerateFeasibleTileModels(rows, columns, colors);
            for (const int color : colors) {
                // Asked before each pipe, the last one too: a board with one pipe still undrawn
                // must not count as won.
                ASSERT_FALSE(board.IsWon());
                ASSERT_TRUE(Draw(board, board.solution[color]))
                    << rows << " " << columns << " " << lines << ", seed " << seed;
            }
            ASSERT_TRUE(board.IsWon()) << rows << " " << columns << " " << lines << ", seed " << seed;
        }
    }
}

TEST(Game8, WhatCannotBeThrows)
{
    Game8Controller board;
    // Five pipes need two lanterns each, ten tiles, but 3 by 3 has nine. The next two calls fail
    // for a colour given twice and for no colour at all.
    EXPECT_THROW(board.GenerateFeasibleTileModels(3, 3, { 0, 1, 2, 3, 4 }), std::invalid_argument);
    EXPECT_THROW(board.GenerateFeasibleTileModels(4, 4, { 1, 1 }), std::invalid_argument);
    EXPECT_THROW(board.GenerateFeasibleTileModels(4, 4, {}), std::invalid_argument);
}

// Lanterns of colour 0 stand at 0 and 8, those of colour 1 at 2 and 6:
//  0 1 2
//  3 4 5
//  6 7 8
TEST(Game8, TheFingerDrawsCutsAndJoins)
{
    // Drawn pipes are laid in their order, then the finger goes its way. With 0 3 4 5 drawn,
    // pressing 4 and entering 7 drops the 5 and leaves 0 3 4 7.
    const struct {
        const char* what;
        std::vector<Line> drawn; // before
        Line way;
        Line first, second; // the pipes after that
    } cases[] = {
        { "it draws as far as it goes", {}, { 0, 3, 4 }, { 0, 3, 4 }, {} },
        { "the second lantern ends the pipe, and what comes after it", {}, { 0, 3, 4, 7, 8, 5 }, { 0, 3, 4, 7, 8 },
            {} },
        { "a tile that is not beside the last one is passed over", {}, { 0, 4, 3 }, { 0, 3 }, {} },
        { "an empty tile begins nothing", {}, { 3, 4 }, {}, {} },
        { "it goes back on its way", {}, { 0, 3, 4, 5, 4, 3 }, { 0, 3 }, {} },
        { "home again, the pipe is gone", {}, { 0, 3, 4, 1, 0 }, {}, {} },
        { "a pipe goes on from its end", { { 0, 3, 4 } }, { 4, 7, 8 }, { 0, 3, 4, 7, 8 }, {} },
        { "from its middle it takes another way", { { 0, 3, 4, 5 } }, { 4, 7 }, { 0, 3, 4, 7 }, {} },
        { "from its middle it takes a shorter way to the lantern", { { 0, 1, 4, 7 } }, { 4, 5, 8 }, { 0, 1, 4, 5, 8 },
            {} },
        { "from the other lantern it begins anew", { { 0, 3, 4 } }, { 8, 7 }, { 8, 7 }, {} },
        { "another pipe is cut", { { 2, 1, 4, 3 } }, { 0, 3, 4 }, { 0, 3, 4 }, { 2, 1 } },
        { "another pipe of which only the lantern is left, goes", { { 2, 1 } }, { 0, 1 }, { 0, 1 }, {} },
        { "a finished one goes as a whole", { { 2, 5, 4, 3, 6 } }, { 0, 1, 4 }, { 0, 1, 4 }, {} },
        { "a finished one is not begun again in its middle", { { 0, 3, 4, 7, 8 } }, { 4, 5 }, {}, {} },
        { "another lantern ends nothing, and its own pipe begins", {}, { 0, 1, 2, 5 }, { 0, 1 }, { 2, 5 } },
    };
    for (const auto& one : cases) {
        Game8Controller board;
        board.Place(3, 3, { { 0, 8 }, { 2, 6 } });
        for (const Line& line : one.drawn)
            Draw(board, line);
        Draw(board, one.way);
        EXPECT_EQ(board.Lines[0], one.first) << one.what;
        EXPECT_EQ(board.Lines[1], one.second) << one.what;
        // No case completes both colours, so even one that finishes the first pipe is not won.
        EXPECT_FALSE(board.IsWon()) << one.what;
    }
}

TEST(Game8, LinesGoFromNeighbourToNeighbourOverNoTileTwice)
{
    Game8Controller board;
    board.Place(2, 3, { { 0, 1, 2 }, { 3, 4, 5 } });
    // Tiles 0 and 2 are lanterns of the other colour, yet the line is valid: here it counts that
    // tiles are neighbours and none comes twice.
    EXPECT_TRUE(board.IsValidLine({ 3, 0, 1, 2, 5 }));
    // In turn: no tile, a single one, one visited twice, 2 and 3, which follow each other in
    // number but lie in different rows, and two numbers outside 0 to 5.
    for (const Line& line : { Line {}, { 0 }, { 0, 1, 0 }, { 2, 3 }, { 0, 1, 7 }, { 0, -1 } })
        EXPECT_FALSE(board.IsValidLine(line));
}
