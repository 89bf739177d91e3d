#include "pages/assessments/TestModels.h"
#include "content/Table.h"
#include "pages/assessments/Interpreter.h"
#include "stage/Log.h"
#include "utils/LogUtils.h"
#include "utils/StringUtils.h"
#include <algorithm>
#include <fmt/format.h>
#include <numeric>

namespace Tests {

// ---- The tables ----

struct QuestionRow {
    FIELDS(id, question, opinions, answers)
    int id = 0;
    std::string question;
    std::vector<std::string> opinions;
    std::vector<int> answers;
};
struct RuleRow {
    FIELDS(id, lookupTable)
    int id = 0;
    std::vector<int> lookupTable;
};
struct ModelRow {
    FIELDS(id, popular, recommended, name, icon1, timesBaseValue, age, icon2, colorValue, expectedDurationToFinish,
        introductions, theoriesIcons, theoriesTexts, details, questions, questionSections, questionSectionNames,
        scoreSections, questionSectionScoringRules, scoreSectionsOfEachGroup, scoreToSmileFaceLookup, reportText1,
        reportText2, reportText3, title, suggestions, moreEvaluationCount, moreEvaluationPool)
    int id = 0, popular = 0, recommended = 0;
    std::string name, icon1;
    int timesBaseValue = 0, age = 0;
    std::string icon2;
    Color colorValue { 0.5f, 0.5f, 0.5f };
    std::string expectedDurationToFinish;
    std::vector<std::string> introductions, theoriesIcons, theoriesTexts;
    std::string details;
    std::vector<int> questions, questionSections; // the last question of each section, from 0
    std::vector<std::string> questionSectionNames, scoreSections;
    std::vector<int> questionSectionScoringRules;
    std::vector<std::string> scoreSectionsOfEachGroup, scoreToSmileFaceLookup;
    std::string reportText1;
    std::vector<std::string> reportText2, reportText3;
    std::string title, suggestions; // groups between semicolons, by result
    int moreEvaluationCount = 0;
    std::vector<int> moreEvaluationPool;
};
static const Table models { "TestConfig", ColumnsOf<ModelRow>() },
    questionTable { "TestQuestionConfig", ColumnsOf<QuestionRow>() },
    ruleTable { "TestScoringRuleConfig", ColumnsOf<RuleRow>() };

using Util::StringUtils::Split;

// The columns of this table count by their places, whatever they are called.
static std::vector<RuleRow> ReadRules(const Json& table)
{
    const std::span<const Field> fields = FieldsOf<RuleRow>();
    std::vector<RuleRow> rules(table.Count());
    for (size_t row = 0; row < rules.size(); ++row)
        for (size_t i = 0; i < std::min(fields.size(), table[row].Count()); ++i)
            ReadCell(*fields[i].type, fields[i].In(&rules[row]), table[row][i].Text());
    return rules;
}

static std::vector<Question> ReadQuestions(const Json& table)
{
    std::vector<Question> questions;
    for (const QuestionRow& row : RowsOf<QuestionRow>(table)) {
        if (row.opinions.size() == row.answers.size())
            questions.push_back({ row.id, row.question, row.opinions, row.answers });
        else
            WriteLog(
                LogKind::Error, fmt::format("ID 为 {} 的问题的“选项”和“选项是否是答案”两列的成员数量不一致。", row.id));
    }
    return questions;
}

template <class T> static const T& ById(const std::vector<T>& all, int id)
{
    const auto found = std::ranges::find(all, id, &T::id);
    if (found == all.end())
        throw std::out_of_range(fmt::format("nothing has the number {}", id));
    return *found;
}

static std::vector<Section> ReadSections(
    const ModelRow& row, const std::vector<Question>& questions, const std::vector<RuleRow>& rules)
{
    std::vector<Section> sections;
    int next = 0;
    for (size_t i = 0; i < row.questionSections.size(); ++i) {
        Section& section = sections.emplace_back();
        if (i < row.questionSectionNames.size()) // It may have none.
            section.name = row.questionSectionNames[i];
        if (!row.questionSectionScoringRules.empty()) {
            section.rule = row.questionSectionScoringRules.at(i);
            section.stars = ById(rules, section.rule).lookupTable;
        }
        for (; next <= row.questionSections[i]; ++next)
            section.questions.push_back(ById(questions, row.questions.at(next)));
    }
    return sections;
}

static Model ReadModel(const ModelRow& row, const std::vector<Question>& questions, const std::vector<RuleRow>& rules)
{
    Model model { .id = row.id,
        .popular = row.popular != 0,
        .recommended = row.recommended != 0,
        .age = row.age,
        .name = row.name,
        .icon = row.icon1,
        .picture = row.icon2,
        .color = row.colorValue,
        .duration = row.expectedDurationToFinish,
        .introductions = row.introductions,
        .theoryIcons = row.theoriesIcons,
        .theoryTexts = row.theoriesTexts,
        .details = row.details,
        .sections = ReadSections(row, questions, rules),
        .head = row.reportText1,
        .moreTestCount = row.moreEvaluationCount,
        .moreTestPool = row.moreEvaluationPool,
        .timesBaseValue = row.timesBaseValue,
        .expressions = row.scoreSectionsOfEachGroup,
        .textResults = row.reportText2,
        .explanations = row.reportText3 };
    for (const std::string& range : row.scoreSections) { // "4-7" or "8"
        const std::vector<std::string> ends = Split(range, '-');
        const auto [least, most] = std::minmax({ std::stoi(ends.front()), std::stoi(ends.back()) });
        std::vector<int>& scores = model.scoreSections.emplace_back(size_t(most - least + 1));
        std::iota(scores.begin(), scores.end(), least);
    }
    for (const std::string& item : row.scoreToSmileFaceLookup) { // "2", or "1*3" for three of them
        const std::vector<std::string> parts = Split(item, '*');
        model.smileFaces.insert(model.smileFaces.end(), parts.size() > 1 ? size_t(std::max(std::stoi(parts[1]), 0)) : 1,
            std::stoi(parts[0]));
    }
    const std::vector<std::string> titles = Split(row.title, ';'), texts = Split(row.suggestions, ';');
    for (size_t i = 0; i < titles.size(); ++i) {
        const std::vector<std::string> title = Split(titles[i], ','), text = Split(texts.at(i), ',');
        std::vector<Suggestion>& group = model.suggestions.emplace_back();
        for (size_t k = 0; k < title.size(); ++k)
            group.push_back({ title[k], text.at(k) });
    }
    return model;
}

std::vector<Model> ReadModels(const Json& tests, const Json& questionRows, const Json& ruleRows)
{
    const std::vector<Question> questions = ReadQuestions(questionRows);
    const std::vector<RuleRow> rules = ReadRules(ruleRows);
    std::vector<Model> all;
    for (const ModelRow& row : RowsOf<ModelRow>(tests))
        try {
            all.push_back(ReadModel(row, questions, rules));
        } catch (const std::exception& e) {
            WriteLog(LogKind::Error, fmt::format("assessment {} is left out: {}", row.id, e.what()));
        }
    for (Model& model : all) {
        const bool isAny = model.moreTestPool.empty();
        for (const Model& other : all)
            if (isAny && other.id != model.id)
                model.moreTestPool.push_back(other.id);
        std::erase_if(model.moreTestPool, [&](int id) { return std::ranges::find(all, id, &Model::id) == all.end(); });
    }
    return all;
}

// ---- The result ----

int Model::QuestionCount() const
{
    return std::accumulate(sections.begin(), sections.end(), 0,
        [](int count, const Section& section) { return count + int(section.questions.size()); });
}

int Model::ResultOf(const std::vector<int>& scores, const std::vector<int>& stars) const
{
    if (!scoreSections.empty()) {
        const int whole = std::accumulate(scores.begin(), scores.end(), 0);
        const auto found = std::ranges::find_if(
            scoreSections, [&](const std::vector<int>& range) { return std::ranges::count(range, whole) > 0; });
        return found == scoreSections.end() ? -1 : int(found - scoreSections.begin());
    }
    if (expressions.empty())
        return int(std::ranges::max_element(stars) - stars.begin());
    for (size_t i = 0; i < expressions.size(); ++i)
        try {
            if (Interpreter::IsTrue(expressions[i], scores))
                return int(i);
        } catch (const std::exception& e) {
            WriteLog(LogKind::Error, fmt::format("assessment {}, \"{}\": {}", id, expressions[i], e.what()));
        }
    return int(expressions.size());
}

// The nearest one where there is none of this number
template <class T> static T Entry(const std::vector<T>& list, int index, int id)
{
    if (index < 0 || index >= std::ssize(list))
        WriteLog(LogKind::Error, fmt::format("assessment {} has no result {}", id, index));
    return list.empty() ? T() : list[std::clamp(index, 0, int(list.size()) - 1)];
}

// For whoever writes an assessment: why this result came out
static void Explain(const Model& model, const std::vector<std::vector<int>>& points, const Report& report, int result)
{
    int whole = 0;
    for (size_t i = 0; i < points.size(); ++i) {
        const int score = std::accumulate(points[i].begin(), points[i].end(), 0);
        LogUtils::Log("组开始");
        LogUtils::Log("组名 : " + model.sections[i].name);
        LogUtils::Log(fmt::format("每题分数 : [{}]", fmt::join(points[i], ", ")));
        LogUtils::Log(fmt::format("组分数:{}", score));
        LogUtils::Log("组结束");
        whole += score;
    }
    for (size_t i = 0; i < points.size(); ++i)
        LogUtils::Log(fmt::format("组 : {}, 评分规则:{}, 星星数:{}, 最大星星数:{}", model.sections[i].name,
            model.sections[i].rule, report.questionSectionReportResults[i].starCount,
            report.questionSectionReportResults[i].starCountMaxValue));
    LogUtils::Log(fmt::format("总分 : {}", whole));
    const char* how = !model.scoreSections.empty() ? "分数段的"
        : !model.expressions.empty()               ? "评分求值函数"
                                                   : "星星数最多的组";
    LogUtils::Log(fmt::format("index({}) : {}", how, result));
    LogUtils::Log(model.smileFaces.empty() ? "文字结果 : " + report.textResult
                                           : fmt::format("笑脸数 : {}", report.smileFaceResult));
}

Report Judge(const Model& model, const std::vector<int>& chosen)
{
    Report report { .id = model.id, .head = model.head };
    std::vector<int> scores, stars;
    std::vector<std::vector<int>> points; // of each question
    auto next = chosen.begin();
    for (const Section& section : model.sections) {
        Report::SectionReport& told = report.questionSectionReportResults.emplace_back();
        std::vector<int>& own = points.emplace_back();
        for (const Question& question : section.questions) {
            const int option = *next++;
            const bool isAnswered = option >= 0;
            own.push_back(isAnswered && question.isAnswer.at(size_t(option)) != 0);
            told.questions.push_back({ question.id, isAnswered ? question.options.at(size_t(option)) : "" });
        }
        scores.push_back(std::accumulate(own.begin(), own.end(), 0));
        stars.push_back(Lookup(section.stars, scores.back()));
        told.name = section.name;
        told.starCount = stars.back();
        told.starCountMaxValue = section.stars.empty() ? 0 : std::ranges::max(section.stars);
    }
    const int result = model.ResultOf(scores, stars);
    if (model.smileFaces.empty())
        report.textResult = Entry(model.textResults, result, model.id);
    else
        report.smileFaceResult = Lookup(model.smileFaces, std::accumulate(scores.begin(), scores.end(), 0));
    report.explanation = Entry(model.explanations, result, model.id);
    report.suggestions = Entry(model.suggestions, result, model.id);
    Explain(model, points, report, result);
    return report;
}

// ---- As text ----

std::string Report::Write() const
{
    Json json { Json::Object() };
    json.Set("id", id);
    json.Set("userID", userID);
    json.Set("head", head);
    json.Set("textResult", textResult.empty() ? Json() : Json(textResult));
    json.Set("smileFaceResult", smileFaceResult);
    Json results { Json::Array() };
    for (const SectionReport& section : questionSectionReportResults) {
        Json one { Json::Object() }, answers { Json::Array() };
        one.Set("name", section.name);
        one.Set("starCount", section.starCount);
        one.Set("starCountMaxValue", section.starCountMaxValue);
        for (const Answer& answer : section.questions) {
            Json told { Json::Object() };
            told.Set("id", answer.id);
            told.Set("selectedOption", answer.selectedOption);
            answers.Add(told);
        }
        one.Set("questions", answers);
        results.Add(one);
    }
    json.Set("questionSectionReportResults", results);
    json.Set("explanation", explanation);
    Json advice { Json::Array() };
    for (const Suggestion& suggestion : suggestions) {
        Json one { Json::Object() };
        one.Set("title", suggestion.title);
        one.Set("suggestion", suggestion.suggestion);
        advice.Add(one);
    }
    json.Set("suggestions", advice);
    json.Set("millisecondTimeStamp", millisecondTimeStamp);
    return json.Write();
}

std::optional<Report> Report::Read(const std::string& text)
{
    const Result<Json> json = Json::Parse(text);
    if (!json || !json->IsObject())
        return {};
    const auto rows = [](const Json& of, std::string_view key) {
        const Json* list = of.Find(key);
        return list ? list->Rows() : Json::Array();
    };
    try {
        Report report { .id = json->TryGetInt("id", 0),
            .userID = json->TryGetString("userID", ""),
            .head = json->TryGetString("head", ""),
            .textResult = json->TryGetString("textResult", ""),
            .smileFaceResult = json->TryGetInt("smileFaceResult", 0),
            .explanation = json->TryGetString("explanation", ""),
            .millisecondTimeStamp = std::stoll(json->TryGetString("millisecondTimeStamp", "0")) };
        for (const Json& one : rows(*json, "questionSectionReportResults")) {
            SectionReport& section =
                report.questionSectionReportResults.emplace_back(SectionReport { one.TryGetString("name", ""),
                    one.TryGetInt("starCount", 0), one.TryGetInt("starCountMaxValue", 0), {} });
            for (const Json& answer : rows(one, "questions"))
                section.questions.push_back({ answer.TryGetInt("id", 0), answer.TryGetString("selectedOption", "") });
        }
        for (const Json& one : rows(*json, "suggestions"))
            report.suggestions.push_back({ one.TryGetString("title", ""), one.TryGetString("suggestion", "") });
        return report;
    } catch (const std::exception&) { // It is damaged.
        return {};
    }
}
}
