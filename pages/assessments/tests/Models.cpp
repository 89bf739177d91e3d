/*
 * Tests the assessments in two ways. The first test runs many patterns of right and wrong answers
 * through each real model and checks that the reports agree with themselves and that each
 * explanation turns up. The second reads small tables written here and checks how their short
 * notations are split up, what a judged report says, and how a stored report is read back.
 */
#include "framework/BundleManager.h"
#include "framework/MultilingualManager.h"
#include "pages/assessments/TestManager.h"
#include <gtest/gtest.h>
#include <map>
#include <set>

using Tests::Model;

// The sections that a report's words praise
static const std::map<std::string, std::vector<size_t>> praised {
    { "31900000450", { 0, 1, 2 } }, { "31900000890", { 0, 1, 2 } }, { "31900001240", { 0, 1, 2 } },
    { "31900001620", { 0, 1, 2 } }, { "31900002500", { 0, 1, 2 } }, { "31900002520", { 0, 1, 2 } }, //
    { "31900001250", { 0 } }, { "31900001260", { 1 } }, { "31900001270", { 2 } },                   // feelings
    { "31900001980", { 0 } }, { "31900001990", { 1 } }, { "31900002000", { 2 } },                   // time
    { "31900002310", { 0 } }, { "31900002320", { 1 } }, { "31900002330", { 2 } },                   // friends
};

// The number points holds three digits to the base 5, one for each section, lowest first. For 38
// these are 3, 2 and 1, so the first section gets three right answers, the second two and the
// third one.
TEST(Assessments, EachResultCanBeReachedAndPraisesOnlyWhatWasAnsweredWell)
{
    const std::vector<Model>& all = TestManager::Models();
    ASSERT_EQ(all.size(), 6u);
    for (const Model& model : all) {
        ASSERT_EQ(model.sections.size(), 3u) << model.id;
        std::set<std::string> explanations;
        const int options = model.QuestionCount();
        for (int points = 0; points < 125; ++points) { // So many answers of each section earn a point.
            std::vector<int> chosen;
            for (int section = 0, left = points; section < 3; ++section, left /= 5)
                for (const Tests::Question& question : model.sections[section].questions) {
                    // The first questions of a section are the right ones: with a digit of 3,
                    // those at places 0, 1 and 2.
                    const bool isRight = int(&question - model.sections[section].questions.data()) < left % 5;
                    // Takes the first option that is as right or wrong as wanted. If a question
                    // had none, the index would be one past its last option.
                    chosen.push_back(int(std::ranges::find(question.isAnswer, isRight) - question.isAnswer.begin()));
                }
            ASSERT_EQ(int(chosen.size()), options);
            const Tests::Report report = Tests::Judge(model, chosen);
            explanations.insert(report.explanation);
            const std::vector<Tests::Report::SectionReport>& told = report.questionSectionReportResults;
            // A praised section needs at least two stars. Where the words praise a single section,
            // no other may have more stars than it.
            if (const auto words = praised.find(report.explanation); words != praised.end())
                for (const size_t section : words->second)
                    for (const Tests::Report::SectionReport& other : told) {
                        EXPECT_GE(told[section].starCount, 2) << model.id << " " << points;
                        EXPECT_TRUE(words->second.size() > 1 || told[section].starCount >= other.starCount)
                            << model.id << " " << points;
                    }
            EXPECT_FALSE(report.suggestions.empty()) << model.id;
            // Exactly one of the two is there: smileys or a text.
            EXPECT_EQ(report.smileFaceResult > 0, report.textResult.empty()) << model.id;
            EXPECT_EQ(Tests::Report::Read(report.Write()), report) << model.id;
        }
        // The set keeps different explanations only, so equal sizes mean that each of the model's
        // was reached.
        EXPECT_EQ(explanations.size(), model.explanations.size()) << model.id;
    }
}

TEST(Assessments, TheTablesAreReadAsTheyStand)
{
    const Json questions = *Json::Parse(R"([
        {"ID": 1, "Question": "q", "Opinions": "a,b", "Answers": "1,0"}, {"ID": 2, "Question": "q", "Opinions": "a,b", "Answers": "0,1"},
        {"ID": 3, "Question": "q", "Opinions": "a,b", "Answers": "1"}])");
    const Json rules = *Json::Parse(R"([{"rule": 1, "stars": "0,2"}])");
    // In ScoreSections, commas part the levels and 2-1 puts the scores 1 and 2 on one level. In
    // the smiley table, 0*2 stands for two zeros and 5*0 for no entry at all. Semicolons part
    // groups of suggestions and commas the suggestions within one.
    const Json tests = *Json::Parse(R"([
        {"ID": 1, "ColorValue": "FF8000", "Questions": "1,2", "QuestionSections": "0,1", "QuestionSectionNames": "",
         "QuestionSectionScoringRules": "1,1", "ScoreSections": "0,2-1", "ScoreToSmileFaceLookup": "0*2,3,5*0",
         "ReportText3": "low,high", "Title": "a,b;c", "Suggestions": "x,y;z"},
        {"ID": 2, "ColorValue": "zz", "Questions": "3", "QuestionSections": "0", "QuestionSectionNames": "x",
         "QuestionSectionScoringRules": "1"}])");
    const std::vector<Model> all = Tests::ReadModels(tests, questions, rules);
    ASSERT_EQ(all.size(), 1u); // A question of the second one is wrong.
    const Model& model = all.front();
    EXPECT_EQ(model.color, (Color { 1, 128 / 255.f, 0 }));
    EXPECT_EQ(model.scoreSections, (std::vector<std::vector<int>> { { 0 }, { 1, 2 } }));
    EXPECT_EQ(model.smileFaces, (std::vector { 0, 0, 3 }));
    EXPECT_EQ(model.suggestions[0][1], (Tests::Suggestion { "b", "y" }));
    EXPECT_TRUE(model.moreTestPool.empty());
    // Both answers are right, so each section has one point, for which the rule 0,2 gives two
    // stars. The two points together lead to the smiley entry at index 2, which is 3, and to the
    // second level, "high".
    const Tests::Report report = Tests::Judge(model, { 0, 1 });
    EXPECT_EQ(report.questionSectionReportResults[1].starCount, 2);
    EXPECT_EQ(report.smileFaceResult, 3);
    EXPECT_EQ(report.explanation, "high");
    EXPECT_EQ(Tests::Judge(model, { -1, 1 }).smileFaceResult, 0) << "no answer earns no point";
    // Text that breaks off gives no report, while fields that are merely absent keep their
    // defaults.
    EXPECT_FALSE(Tests::Report::Read("{\"id\": 1"));
    EXPECT_EQ(Tests::Report::Read("{\"id\": 1}"), Tests::Report { .id = 1 });
}
