#include "content/Table.h"
#include "games/framework/SingleGameManager.h"
#include "games/game18/Game18Controller.h"
#include "stage/Random.h"
#include <algorithm>
#include <gtest/gtest.h>

static constexpr int cakes = 8;

static int Count(const Game18Controller& board, int oven, int cake)
{
    int count = 0;
    for (int line = 0; line < std::ssize(board.lines); ++line)
        if (oven < 0 || oven == line)
            count += int(std::ranges::count(board.lines[line], cake, &Game18Sent::cake));
    return count;
}

TEST(Game18, EachQuestionHasItsAnswerAmongTheNumbers)
{
    for (const Game18Round& round :
        RowsOf<Game18Round>(*SingleGameManager::GetGameJsonDataByGameId("Game18_1PassConfig", "18")))
        for (int seed = 0; seed < 1000; ++seed) {
            SCOPED_TRACE(testing::Message() << "round " << round.RoundId << ", seed " << seed);
            Random::Seed(uint64_t(seed));
            Game18Controller board;
            board.CalculateValues(round, cakes);
            ASSERT_EQ(std::ssize(board.Questions), round.QuestionCount);
            for (size_t line = 0; line < board.lines.size(); ++line) {
                ASSERT_EQ(std::ssize(board.lines[line]), round.ItemCounts[line]);
                ASSERT_LE(board.lines[line].back().at + round.MoveTime + 1, board.ObservationTime);
            }
            for (const Game18Question& question : board.Questions) {
                const int answer = Count(board, question.oven, question.cake);
                ASSERT_EQ(question.opinions.at(question.correctIndex), answer);
                ASSERT_EQ(std::ssize(question.opinions), round.OpinionCount);
                ASSERT_TRUE(std::ranges::is_sorted(question.opinions) && question.opinions.front() >= 0);
                ASSERT_TRUE(round.ItemCounts.size() > 1 || answer > 0) << "a small child is asked about what it saw";
            }
        }
}

TEST(Game18, ARowThatAsksForTooMuchGetsWhatThereIs)
{
    const Game18Round round { .ItemTypeCount = 20,
        .ItemCounts = { 3, 0 },
        .QuestionCount = 50,
        .Question1Num = 40,
        .Question2Num = 0,
        .OpinionCount = 3 };
    Game18Controller board;
    board.CalculateValues(round, cakes);
    EXPECT_EQ(board.Questions.size(), size_t(cakes * 2));
    EXPECT_EQ(board.lines[1].size(), 1u);
}
