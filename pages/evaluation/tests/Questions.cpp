#include "net/protocol/messages.pb.h"
#include "pages/evaluation/EvaQuestions.h"
#include "stage/Random.h"
#include <gtest/gtest.h>
#include <map>
#include <set>

using namespace protocol;

TEST(Evaluation, EachHasItsQuestions)
{
    for (const SurveyReportEnum kind :
        { SURVEY_REPORT_3_6, SURVEY_REPORT_3_6_VIP, SURVEY_REPORT_7_10, SURVEY_REPORT_7_10_VIP })
        for (int seed = 0; seed < 100; ++seed) {
            Random::Seed(uint64_t(seed));
            std::map<int, int> counts;
            std::set<int> ids;
            int score = 0;
            for (const EvaQuestionEntity& question : EvaQuestionManager::GenerateQuestionList(kind)) {
                ++counts[question.questionType];
                score += question.RightScore();
                EXPECT_TRUE(ids.insert(question.id).second);
            }
            EXPECT_EQ(
                counts, (std::map<int, int> { { 10, 3 }, { 20, 3 }, { 30, 3 }, { 40, 3 }, { 50, 1 }, { 60, 3 } }));
            EXPECT_EQ(score, 100);
        }
}

TEST(Evaluation, ItsReportSaysWhatWasRight)
{
    DeepEvaluationManager evaluation;
    evaluation.Begin(EvaQuestionManager::GenerateQuestionList(SURVEY_REPORT_3_6_VIP));
    const auto report = [&] {
        RequestUserSurveyReport_C2S made;
        evaluation.FillReport(made);
        return made;
    };
    EXPECT_EQ(report().score() + " " + report().correctrate(), "0 0");
    EXPECT_EQ(report().bestability(), ABILITY_LOGIC); // The last of equal ones
    for (size_t i = 0; i < evaluation.lists.size(); ++i) {
        const EvaQuestionEntity& question = evaluation.lists[i];
        const auto right = std::ranges::find(question.answerJudgement, 1) - question.answerJudgement.begin();
        const bool knows = question.questionType != ABILITY_MEMORY;
        evaluation.AnswerQuestion(i, knows ? size_t(right) : (size_t(right) + 1) % question.answers.size());
    }
    const RequestUserSurveyReport_C2S made = report();
    EXPECT_EQ(made.score() + " " + made.correctrate(), "82 0.82");
    EXPECT_EQ(made.badability(), ABILITY_MEMORY);
    ASSERT_EQ(made.startchat_size(), 6);
    EXPECT_EQ(made.startchat(0).value() + made.startchat(3).value() + made.startchat(4).value(), "312");
}
