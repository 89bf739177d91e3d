#include "pages/evaluation/EvaQuestions.h"
#include "content/Table.h"
#include "framework/BundleManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/Random.h"
#include <algorithm>
#include <fmt/format.h>

using namespace protocol;

constexpr std::string_view tableName = "indepthevaluationquestions";

static void CheckEachHasOneAnswer(const TableCheck& check)
{
    const std::vector<EvaQuestionEntity> rows = RowsOf<EvaQuestionEntity>(check.rows);
    for (size_t i = 0; i < rows.size(); ++i) {
        const EvaQuestionEntity& row = rows[i];
        const size_t options = row.answers.size();
        if (options < 2 || row.answerJudgement.size() != options || row.answersAsk.size() != options)
            check.complain(i, "each answer wants a word, a clip and a judgement, and there must be two at least");
        if (row.answerCount != 1 || std::ranges::count(row.answerJudgement, 1) != 1)
            check.complain(i, "one answer must be right");
        if (row.questionType % 10 != 0 || row.questionType < ABILITY_FOCUS || row.questionType > ABILITY_LOGIC)
            check.complain(i, "there is no such ability");
        if (!row.questionImage.empty() && !check.hasPicture("DeepEvaluation", row.questionImage))
            check.complain(i, "there is no picture " + row.questionImage);
    }
}
static const Table questions { std::string(tableName), ColumnsOf<EvaQuestionEntity>(), CheckEachHasOneAnswer };

namespace {
struct CurvePoint {
    FIELDS(percentageValue, yAxisValue)
    std::string percentageValue;
    float yAxisValue = 0;
};
}
static const Table curve { "NormalDistributionChart", ColumnsOf<CurvePoint>() };

std::vector<float> NormalDistribution()
{
    std::vector<float> values;
    const std::optional<Json> table = BundleManager::GetCommonJsonData("NormalDistributionChart", "CommonResources");
    for (const CurvePoint& point : RowsOf<CurvePoint>(table.value()))
        values.push_back(point.yAxisValue * 100);
    return values;
}

int EvaQuestionEntity::RightScore() const { return questionType == ABILITY_CREATION ? 10 : 6; }

// ---- The bank ----

std::vector<EvaQuestionEntity> EvaQuestionManager::AllQuestions()
{
    const std::optional<Json> table = BundleManager::GetCommonJsonData(tableName, "CommonResources");
    return table ? RowsOf<EvaQuestionEntity>(*table) : std::vector<EvaQuestionEntity>();
}

std::vector<EvaQuestionEntity> EvaQuestionManager::GenerateQuestionList(SurveyReportEnum kind)
{
    const bool isYoung = kind == SURVEY_REPORT_3_6 || kind == SURVEY_REPORT_3_6_VIP;
    const bool isAdvanced = kind == SURVEY_REPORT_3_6_VIP || kind == SURVEY_REPORT_7_10_VIP;
    std::vector<EvaQuestionEntity> fitting = AllQuestions();
    std::erase_if(fitting, [=](const EvaQuestionEntity& one) {
        return one.vip != isAdvanced || one.minAge > (isYoung ? 3 : 7) || one.maxAge < (isYoung ? 6 : 10);
    });
    if (isAdvanced)
        return fitting; // All are asked, in their order.

    std::vector<EvaQuestionEntity> drawn;
    for (const int ability : { 10, 20, 30, 40, 50, 60 }) {
        std::vector<EvaQuestionEntity> group;
        std::ranges::copy_if(fitting, std::back_inserter(group),
            [ability](const EvaQuestionEntity& one) { return one.questionType == ability; });
        const size_t wanted = ability == ABILITY_CREATION ? 1 : 3;
        if (group.size() > wanted) {
            std::ranges::shuffle(group, Random());
            group.resize(wanted);
        }
        drawn.insert(drawn.end(), group.begin(), group.end());
    }
    return drawn;
}

// ---- An evaluation ----

void DeepEvaluationManager::Begin(std::vector<EvaQuestionEntity> questions)
{
    lists = std::move(questions);
    allQuestionAnswer.assign(lists.size(), {});
}

void DeepEvaluationManager::AnswerQuestion(size_t question, size_t option)
{
    const EvaQuestionEntity& asked = lists.at(question);
    allQuestionAnswer.at(question) = { asked.answers.at(option), asked.answerJudgement.at(option) == 1 };
}

static int StarsFor(int score) { return score <= 5 ? 1 : score <= 12 ? 2 : 3; }

void DeepEvaluationManager::FillReport(RequestUserSurveyReport_C2S& report) const
{
    Json answers { Json::Array() };
    std::vector<std::pair<int, int>> scores; // of each ability, in the order in which they were asked
    int score = 0, most = 0;
    for (size_t i = 0; i < lists.size(); ++i) {
        const auto& [text, isCorrect] = allQuestionAnswer[i];
        const int ability = lists[i].questionType, right = lists[i].RightScore();
        Json answer { Json::Object() };
        answer.Set("questionId", std::to_string(lists[i].id));
        answer.Set("ability", ability);
        answer.Set("answer", text);
        answer.Set("isCorrect", isCorrect ? "1" : "0");
        answer.Set("score", std::to_string(right));
        answers.Add(std::move(answer));
        auto group = std::ranges::find(scores, ability, &std::pair<int, int>::first);
        if (group == scores.end())
            group = scores.insert(group, { ability, 0 });
        group->second += isCorrect ? right : 0;
        score += isCorrect ? right : 0;
        most += right;
    }
    report.set_questionresult(answers.Write());
    report.set_score(std::to_string(score));
    report.set_correctrate(fmt::format("{:g}", most > 0 ? double(score) / most : 0));
    int best = 0, least = scores.empty() ? 0 : scores.front().second;
    for (const auto& [ability, sum] : scores) {
        AbilityChange& change = *report.add_startchat();
        change.set_ability(Ability(ability));
        change.set_value(std::to_string(StarsFor(sum)));
        best = std::max(best, sum);
        least = std::min(least, sum);
    }
    for (const auto& [ability, sum] : scores) { // Of equal ones the last one is told.
        if (sum == best)
            report.set_bestability(Ability(ability));
        if (sum == least)
            report.set_badability(Ability(ability));
    }
}
