#pragma once
#include "content/Table.h"
#include "stage/Script.h"
#include <optional>
#include <string>
#include <vector>

class Json;
class Sprite;

namespace protocol {
class RequestUserSurveyReport_C2S;
enum SurveyReportEnum : int;
}

// A row of the table: a question with a picture or without, and one right answer. All of it is spoken.
struct EvaQuestionEntity {
    FIELDS(id, vip, minAge, maxAge, questionType, question, questionAsk, questionImage, answers, answersAsk,
        answersImage, answerCount, answerJudgement)
    METHODS(RightScore)
    int id = 0;
    ExactlyOne vip; // for the advanced evaluation
    int minAge = -1, maxAge = -1;
    int questionType = 0; // the ability, 10 to 60
    std::string question;
    std::vector<std::string> questionAsk; // clips: what is told before it, and the question itself
    std::string questionImage;
    std::vector<std::string> answers, answersAsk;
    std::vector<std::string> answersImage; // for those who can't read
    int answerCount = 1;
    std::vector<int> answerJudgement; // 1: right

    int RightScore() const;
};

// The line on which a child's share of right answers is marked: its height at 0 %, 5 % … 100 %. It says nothing of
// other children.
std::vector<float> NormalDistribution();

// Where a question stands in an order that a table gives; −1: it doesn't say.
struct EvaQuestionOrderEntity {
    FIELDS(index, questionId, questionType)
    int index = 0, questionId = -1, questionType = -1;
};

// The bank of all questions. Each evaluation gets some of them.
struct EvaQuestionManager {
    static std::vector<EvaQuestionEntity> AllQuestions();
    static std::vector<EvaQuestionEntity> GenerateQuestionList(protocol::SurveyReportEnum kind);
    // Those that are asked about an ability, of all that there are about it
    static std::vector<EvaQuestionEntity> GetRandomThreeInfoList(std::vector<EvaQuestionEntity> group, int ability);
    static std::vector<int> GetTypeList(const std::vector<EvaQuestionEntity>& questions); // their abilities, in order
    static Sprite GetQuestionImage(const std::string& name);
    static std::optional<EvaQuestionOrderEntity> GetQuestionOrderByConfig(const Json& table); // from its first row
};

// One evaluation: what was asked and answered, and what that says
class DeepEvaluationManager {
public:
    FIELDS(lists)
    METHODS(AnswerQuestion)
    STATE(allQuestionAnswer)
    struct Answer {
        FIELDS(text, isCorrect)
        std::string text; // empty: not answered yet
        bool isCorrect = false;
    };

    void Begin(std::vector<EvaQuestionEntity> questions);
    void AnswerQuestion(size_t question, size_t option);
    // All but its kind, time and day. It names no best and no weakest ability when all six are alike.
    void FillReport(protocol::RequestUserSurveyReport_C2S& report) const;

    // For parents, about an ability, 10 to 60; "" where the table has none.
    static std::string GetAbilityLanguage(int ability);
    static std::string GetSuggestLangeage(int ability);       // pieces of advice, parted by ";"
    static std::string GetSuggestGameIdLangeage(int ability); // games for this child's age, as "4;9;11"

    std::vector<EvaQuestionEntity> lists;
    std::vector<Answer> allQuestionAnswer; // of each
};
