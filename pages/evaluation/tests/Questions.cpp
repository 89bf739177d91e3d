/*
 * Checks which questions an evaluation gets and what its report makes of the answers. The first
 * test generates lists for four kinds with a hundred seeds and looks at the number per ability, at
 * repeats and at the full score. The second plays a child who misses a given number of questions
 * per ability, then compares the report's score, stars, best and weakest ability with the case.
 */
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
    struct Case {
        std::map<int, int> wrong; // so many of an ability's questions
        std::string score, stars; // of 10, 20 … 60
        int best = 0, weak = 0;   // 0: all are alike
    };
    // The scores follow from 6 points for a question and 10 for the single one about 50: three
    // missed about 40 leave 100 − 18 = 82. One miss out of three costs a star, three cost two.
    // Where several abilities are level, ABILITY_LOGIC is the one expected.
    const Case cases[] = {
        { {}, "100", "333333" },
        { { { 10, 3 }, { 20, 3 }, { 30, 3 }, { 40, 3 }, { 50, 1 }, { 60, 3 } }, "0", "111111" },
        { { { 40, 3 } }, "82", "333133", ABILITY_LOGIC, ABILITY_MEMORY },
        // Language has but one question. Who knows it is not weak there.
        { { { 10, 1 }, { 20, 1 }, { 30, 1 }, { 40, 1 }, { 60, 1 } }, "70", "222232", ABILITY_CREATION, ABILITY_LOGIC },
        { { { 50, 1 } }, "90", "333313", ABILITY_LOGIC, ABILITY_CREATION },
    };
    for (const Case& one : cases) {
        DeepEvaluationManager evaluation;
        evaluation.Begin(EvaQuestionManager::GenerateQuestionList(SURVEY_REPORT_3_6_VIP));
        std::map<int, int> wrong = one.wrong;
        for (size_t i = 0; i < evaluation.lists.size(); ++i) {
            const EvaQuestionEntity& question = evaluation.lists[i];
            const auto right = std::ranges::find(question.answerJudgement, 1) - question.answerJudgement.begin();
            // The first questions of an ability are the missed ones: a 2 counts 2, 1, 0, so two
            // wrong answers and then right ones. An ability that is not in the map starts at 0.
            const bool knows = wrong[question.questionType]-- <= 0;
            evaluation.AnswerQuestion(i, knows ? size_t(right) : (size_t(right) + 1) % question.answers.size());
        }
        RequestUserSurveyReport_C2S made;
        evaluation.FillReport(made);
        std::string stars;
        for (const AbilityChange& change : made.startchat())
            stars += change.value();
        EXPECT_EQ(made.score() + " " + stars, one.score + " " + one.stars);
        EXPECT_EQ(made.has_bestability() ? made.bestability() : 0, one.best) << one.score;
        EXPECT_EQ(made.has_badability() ? made.badability() : 0, one.weak) << one.score;
    }
}
