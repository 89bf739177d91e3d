#include "pages/evaluation/EvaQuestions.h"
#include "account/UserInfoModel.h"
#include "content/Table.h"
#include "framework/BundleManager.h"
#include "framework/MultilingualManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Script.h"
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
        if (!row.answersImage.empty() && row.answersImage.size() != options)
            check.complain(i, "each answer wants a picture, or none");
        for (const std::string& picture : row.answersImage)
            if (!check.hasPicture("DeepEvaluation", picture))
                check.complain(i, "there is no picture " + picture);
    }
}
static const Table questions { std::string(tableName), ColumnsOf<EvaQuestionEntity>(), CheckEachHasOneAnswer };

namespace {
struct Suggestion { // for parents whose child is to practise this ability
    FIELDS(ability, abilityLanguage, suggestLanguage, gameId, gameIdOlder)
    int ability = 0;
    std::string abilityLanguage;
    std::string suggestLanguage;     // some, parted by ";"
    std::string gameId, gameIdOlder; // the latter from 7 on, where they differ
};
const Table suggestions { "EvaluationSuggestions", ColumnsOf<Suggestion>() };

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
    HOTFIX_STATIC();
    const std::optional<Json> table = BundleManager::GetCommonJsonData(tableName, "CommonResources");
    return table ? RowsOf<EvaQuestionEntity>(*table) : std::vector<EvaQuestionEntity>();
}

std::vector<EvaQuestionEntity> EvaQuestionManager::GenerateQuestionList(SurveyReportEnum kind)
{
    HOTFIX_STATIC(kind);
    const bool isYoung = kind == SURVEY_REPORT_3_6 || kind == SURVEY_REPORT_3_6_VIP;
    const bool isAdvanced = kind == SURVEY_REPORT_3_6_VIP || kind == SURVEY_REPORT_7_10_VIP;
    const bool isNoAge = kind == SURVEY_REPORT_NORMAL;
    const int from = isNoAge ? 0 : isYoung ? 3 : 7, to = isNoAge ? 0 : isYoung ? 6 : 10;
    std::vector<EvaQuestionEntity> fitting = AllQuestions();
    std::erase_if(fitting,
        [=](const EvaQuestionEntity& one) { return one.vip != isAdvanced || one.minAge > from || one.maxAge < to; });
    if (isAdvanced)
        return fitting; // All are asked, in their order.

    std::vector<EvaQuestionEntity> drawn;
    for (const int ability : GetTypeList(fitting)) {
        std::vector<EvaQuestionEntity> group;
        std::ranges::copy_if(fitting, std::back_inserter(group),
            [ability](const EvaQuestionEntity& one) { return one.questionType == ability; });
        std::ranges::copy(GetRandomThreeInfoList(std::move(group), ability), std::back_inserter(drawn));
    }
    return drawn;
}

std::vector<EvaQuestionEntity> EvaQuestionManager::GetRandomThreeInfoList(
    std::vector<EvaQuestionEntity> group, int ability)
{
    HOTFIX_STATIC(group, ability);
    const size_t wanted = ability == ABILITY_CREATION ? 1 : 3;
    if (group.size() > wanted) {
        std::ranges::shuffle(group, Random());
        group.resize(wanted);
    }
    return group;
}

std::vector<int> EvaQuestionManager::GetTypeList(const std::vector<EvaQuestionEntity>& questions)
{
    HOTFIX_STATIC(questions);
    std::vector<int> abilities;
    for (const EvaQuestionEntity& question : questions)
        if (std::ranges::count(abilities, question.questionType) == 0)
            abilities.push_back(question.questionType);
    return abilities;
}

Sprite EvaQuestionManager::GetQuestionImage(const std::string& name)
{
    HOTFIX_STATIC(name);
    return BundleManager::GetSprite(name, BundleManager::GetSpriteBundle("DeepEvaluation", "CommonResources"));
}

std::optional<EvaQuestionOrderEntity> EvaQuestionManager::GetQuestionOrderByConfig(const Json& table)
{
    HOTFIX_STATIC(table);
    if (!table.Count() || !table[0].Count())
        return {};
    return EvaQuestionOrderEntity { std::stoi(table[0].TryGetString("Index", "")), table[0].TryGetInt("QuestionId", -1),
        table[0].TryGetInt("QuestionType", -1) };
}

// ---- What parents are advised ----

static Suggestion SuggestionFor(int ability)
{
    const std::optional<Json> table = BundleManager::GetCommonJsonData("EvaluationSuggestions", "CommonResources");
    const std::vector<Suggestion> all = table ? RowsOf<Suggestion>(*table) : std::vector<Suggestion>();
    const auto found = std::ranges::find(all, ability, &Suggestion::ability);
    return found == all.end() ? Suggestion() : *found;
}

std::string DeepEvaluationManager::GetAbilityLanguage(int ability)
{
    HOTFIX_STATIC(ability);
    const std::string id = SuggestionFor(ability).abilityLanguage;
    return id.empty() ? "" : MultilingualManager::GetTextDescribeFromId(id);
}

std::string DeepEvaluationManager::GetSuggestLangeage(int ability)
{
    HOTFIX_STATIC(ability);
    return SuggestionFor(ability).suggestLanguage;
}

std::string DeepEvaluationManager::GetSuggestGameIdLangeage(int ability)
{
    HOTFIX_STATIC(ability);
    const Suggestion advice = SuggestionFor(ability);
    const bool isOlder = UserInfoModel::Instance().simple.ageType == AGE_TYPE_7_10 && !advice.gameIdOlder.empty();
    return isOlder ? advice.gameIdOlder : advice.gameId;
}

// Modules that are loaded over the air ask for them, too: by 10 or "10".
template <std::string (*tell)(int)> static std::string Tell(Json ability)
{
    return tell(std::atoi(ability.Text().c_str()));
}
static const HotModule::Word words[] {
    { "DeepEvaluationManager.GetAbilityLanguage", Tell<DeepEvaluationManager::GetAbilityLanguage> },
    { "DeepEvaluationManager.GetSuggestLangeage", Tell<DeepEvaluationManager::GetSuggestLangeage> },
    { "DeepEvaluationManager.GetSuggestGameIdLangeage", Tell<DeepEvaluationManager::GetSuggestGameIdLangeage> },
};

// ---- An evaluation ----

void DeepEvaluationManager::Begin(std::vector<EvaQuestionEntity> questions)
{
    lists = std::move(questions);
    allQuestionAnswer.assign(lists.size(), {});
}

void DeepEvaluationManager::AnswerQuestion(size_t question, size_t option)
{
    HOTFIX(question, option);
    const EvaQuestionEntity& asked = lists.at(question);
    allQuestionAnswer.at(question) = { MultilingualManager::GetTextDescribeFromId(asked.answers.at(option)),
        asked.answerJudgement.at(option) == 1 };
}

namespace {
struct AbilityScore {
    int ability = 0, score = 0, most = 0;

    // An ability with one question can't earn as much as one with three: what counts is the share.
    double Share() const { return most > 0 ? double(score) / most : 0; }
    int Stars() const
    {
        const double ofEighteen = 18 * Share();
        return ofEighteen <= 5 ? 1 : ofEighteen <= 12 ? 2 : 3;
    }
};
}

void DeepEvaluationManager::FillReport(RequestUserSurveyReport_C2S& report) const
{
    Json answers { Json::Array() };
    std::vector<AbilityScore> scores; // in the order in which they were asked
    int score = 0, most = 0;
    for (size_t i = 0; i < lists.size(); ++i) {
        const auto& [text, isCorrect] = allQuestionAnswer[i];
        const int ability = lists[i].questionType, right = lists[i].RightScore();
        Json answer { Json::Object() };
        answer.Set("questionId", std::to_string(lists[i].id));
        answer.Set("ability", ability);
        answer.Set("answer", text.empty() ? Json() : Json(text));
        answer.Set("isCorrect", isCorrect ? "1" : "0");
        answer.Set("score", std::to_string(right));
        answers.Add(std::move(answer));
        auto group = std::ranges::find(scores, ability, &AbilityScore::ability);
        if (group == scores.end())
            group = scores.insert(group, { .ability = ability });
        group->score += isCorrect ? right : 0;
        group->most += right;
        score += isCorrect ? right : 0;
        most += right;
    }
    report.set_questionresult(answers.Write());
    report.set_score(std::to_string(score));
    report.set_correctrate(fmt::format("{:g}", most > 0 ? double(score) / most : 0));
    for (const AbilityScore& one : scores) {
        AbilityChange& change = *report.add_startchat();
        change.set_ability(Ability(one.ability));
        change.set_value(std::to_string(one.Stars()));
    }
    if (scores.empty())
        return;
    const auto [least, best] = std::ranges::minmax(scores, {}, &AbilityScore::Share);
    if (least.Share() == best.Share())
        return;
    for (const AbilityScore& one : scores) { // Of equal ones the last one is told.
        if (one.Share() == best.Share())
            report.set_bestability(Ability(one.ability));
        if (one.Share() == least.Share())
            report.set_badability(Ability(one.ability));
    }
}

CALLS(EvaQuestionManager::AllQuestions, EvaQuestionManager::GenerateQuestionList, EvaQuestionManager::GetQuestionImage,
    EvaQuestionManager::GetQuestionOrderByConfig)
