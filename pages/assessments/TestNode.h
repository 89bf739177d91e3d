#pragma once
#include "framework/Node.h"
#include "pages/assessments/TestModels.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class TestOption : public Component {
public:
    FIELDS(words, chosen)
    METHODS(Init, Choose)
    void Init(const std::string& text);
    void Choose();

private:
    Ref<Label> words;
    Ref<Object> chosen;
};

// The current assessment, question after question. Its end leads to the report.
class TestNode : public Node {
public:
    FIELDS(optionTemplate, testName, questionIndex, questionCount, stem, optionContainer, card, turning, counter,
        mascot, eyes, definedQuestionSprites, questionImage, isActive)
    METHODS(OfferRetry, Shuffle, ShowQuestion, ShowOptions, Answer, Send, Test)
    STATE(model, Options, answers, CurrentQuestionIndex, answered, isGivenUp, TestReportModel, answerTime)

    void Init() override;
    void Open() override;
    void Close(bool isActiveClose) override; // asks first when that would lose answers
    void OfferRetry();                       // The result did not arrive.

private:
    Routine Test();
    std::vector<int> Shuffle(std::vector<int> order); // changes nothing; a module may
    Routine TurnPage(Ref<Object> old);
    Routine FlyIn();
    void ShowQuestion(const Tests::Question& question);
    void ShowOptions(const Tests::Question& question, int number);
    void Answer(Ref<TestOption> option, int index);
    void Send();

    Ref<TestOption> optionTemplate;
    Ref<Object> optionContainer, card, turning, counter, mascot;
    std::vector<Ref<Object>> eyes;
    std::vector<Sprite> definedQuestionSprites;
    Ref<Picture> questionImage;
    Ref<Label> testName, questionIndex, questionCount, stem;

    const Tests::Model* model = nullptr;
    std::vector<Ref<TestOption>> Options;
    std::vector<int> answers; // of each question, in the model's order; −1: none
    int CurrentQuestionIndex = 0, answered = 0;
    bool isActive = false;  // An answer is waited for.
    bool isGivenUp = false; // The child really wants to leave.
    Tests::Report TestReportModel;
    std::string answerTime;
};
