#pragma once
#include "stage/Fields.h"
#include <string>
#include <vector>

namespace protocol {
class RequestUserSurveyReport_C2S;
enum SurveyReportEnum : int;
}

// A row of the table: a question with a picture or without, and one right answer. All of it is spoken.
struct EvaQuestionEntity {
    FIELDS(id, vip, minAge, maxAge, questionType, question, questionAsk, questionImage, answers, answersAsk,
        answerCount, answerJudgement)
    int id = 0;
    bool vip = false; // for the advanced evaluation
    int minAge = -1, maxAge = -1;
    int questionType = 0; // the ability, 10 to 60
    std::string question;
    std::vector<std::string> questionAsk; // clips: what is told before it, and the question itself
    std::string questionImage;
    std::vector<std::string> answers, answersAsk;
    int answerCount = 1;
    std::vector<int> answerJudgement; // 1: right

    int RightScore() const;
};

// The curve of all children of an age: how many of 100 have 0 %, 5 % … 100 % right, beside the most frequent
std::vector<float> NormalDistribution();

// The bank of all questions. Each evaluation gets some of them.
struct EvaQuestionManager {
    static std::vector<EvaQuestionEntity> AllQuestions();
    static std::vector<EvaQuestionEntity> GenerateQuestionList(protocol::SurveyReportEnum kind);
};

// One evaluation: what was asked and answered, and what that says
class DeepEvaluationManager {
public:
    struct Answer {
        std::string text; // empty: not answered yet
        bool isCorrect = false;
    };

    void Begin(std::vector<EvaQuestionEntity> questions);
    void AnswerQuestion(size_t question, size_t option);
    void FillReport(protocol::RequestUserSurveyReport_C2S& report) const; // all but its kind, time and day

    std::vector<EvaQuestionEntity> lists;
    std::vector<Answer> allQuestionAnswer; // of each
};
