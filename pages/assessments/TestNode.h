#pragma once
#include "framework/Node.h"
#include "pages/assessments/TestModels.h"
#include "stage/Label.h"
#include "stage/Picture.h"

class TestOption : public Component {
public:
    FIELDS(words, chosen)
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
        mascot, eyes, definedQuestionSprites, questionImage)

    void Init() override;
    void Open() override;
    void OfferRetry(); // The result did not arrive.

private:
    Routine Test();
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
    std::vector<Ref<TestOption>> options;
    std::vector<int> answers;
    bool isActive = false; // An answer is waited for.
    Tests::Report report;
    std::string answerTime;
};
