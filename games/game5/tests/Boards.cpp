#include "games/framework/SingleGameManager.h"
#include "games/game5/Game5Controller.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <gtest/gtest.h>

using Cell = Game5Controller::Cell;

static std::vector<Game5Controller> Figures()
{
    std::vector<Game5Controller> all;
    const Json table = SingleGameManager::GetGameJsonDataByGameId("Game5MapDateConfig", "5").value();
    for (const Json& row : table.Rows())
        all.emplace_back(row);
    return all;
}

TEST(Game5, EachFigureIsFilledByItsPieces)
{
    for (Game5Controller& board : Figures()) {
        for (int i = 0; i < int(board.pieces.size()); ++i) {
            EXPECT_FALSE(board.ChangeDone());
            ASSERT_TRUE(board.Fits(i, board.pieces[i].home)) << board.AnswerName << ", piece " << i;
            board.Drop(i, board.pieces[i].home);
        }
        EXPECT_TRUE(board.ChangeDone());
        for (const Game5Controller::Part& part : board.figure)
            for (int i = 0; i < int(board.pieces.size()); ++i)
                EXPECT_FALSE(board.Fits(i, part.at)) << board.AnswerName << " has room left";
    }
}

TEST(Game5, TheFirstFiguresCannotGoWrong)
{
    const std::vector<Game5Controller> figures = Figures();
    for (int level = 0; level < 3; ++level)
        for (int seed = 0; seed < 1000; ++seed) {
            Random::Seed(uint64_t(seed));
            Game5Controller board = figures[level];
            std::ranges::shuffle(board.pieces, Random());
            for (int i = 0; i < int(board.pieces.size()); ++i) {
                std::vector<Cell> places;
                for (int row = 0; row < board.rows; ++row)
                    for (int column = 0; column < board.columns; ++column)
                        if (board.Fits(i, { row, column }))
                            places.push_back({ row, column });
                ASSERT_FALSE(places.empty()) << board.AnswerName << ", seed " << seed;
                board.Drop(i, Linq::Random(places));
            }
        }
}

// Of the outline, but of no piece, is the cell in the middle.
TEST(Game5, ATableMayHaveMoreThanPieces)
{
    Game5Controller board(*Json::Parse(R"({"AnswerName": "小 boat船2", "Dim": "1,3", "GridList": [
        {"GroupID": 1, "Dim": "0,0", "Active": 1, "Color": "1,0,0,1"}, {"GroupID": 1, "Dim": "0,1", "Active": "2", "Color": "1,0,0,1"},
        {"GroupID": 2, "Dim": "0,2", "Active": "1", "Color": "1,0,0,1"}]})"));
    EXPECT_EQ(board.AnswerName, "小船");
    EXPECT_EQ(board.figure.size(), 3u);
    ASSERT_EQ(board.pieces.size(), 2u);
    EXPECT_EQ(board.pieces[0].parts.size(), 1u);
    board.Drop(1, { 0, 0 });
    EXPECT_EQ(board.InWay(0), std::vector { 1 });
    board.Drop(1, { 0, 1 });
    EXPECT_EQ(board.InWay(0), std::vector<int>());
}

// A hole in the middle of the upper row; an angle and a single cell, which belongs to its right.
TEST(Game5, APieceLandsWhereAllOfItFits)
{
    Game5Controller board(*Json::Parse(R"({"AnswerName": "角", "Dim": "2,3", "GridList": [
        {"GroupID": 1, "Dim": "0,0", "Active": "1", "Color": "1,0,0,1"}, {"GroupID": 0, "Dim": "0,1", "Active": "0"},
        {"GroupID": 2, "Dim": "0,2", "Active": "1", "Color": "1,0,0,1"}, {"GroupID": 1, "Dim": "1,0", "Active": "1", "Color": "1,0,0,1"},
        {"GroupID": 1, "Dim": "1,1", "Active": "1", "Color": "1,0,0,1"}, {"GroupID": 3, "Dim": "1,2", "Active": "1", "Color": "1,0,0,1"}]})"));
    EXPECT_EQ(board.Near(0, { 0.5f, 0.3f }), (Cell { 0, 0 }));
    EXPECT_EQ(board.Near(0, { 1, 0 }), std::nullopt) << "a whole cell away";
    EXPECT_EQ(board.Near(1, { 1.2f, 0.1f }), (Cell { 0, 2 })) << "nothing lies in a hole";
    board.Drop(1, { 1, 1 });
    EXPECT_EQ(board.Near(0, {}), std::nullopt) << "it is taken";
    board.Lift(1);
    EXPECT_EQ(board.Near(0, {}), (Cell { 0, 0 }));
}
