#pragma once
#include "pages/evaluation/EvaQuestion.h"

class CommonAnimationNew;
class Slider;

// The mark of an ability on the way through the evaluation
class EvaProgressItem : public Component {
public:
    FIELDS(defaultObj, curStatusObj, finishObj, line)
    METHODS(SetColor, Init)
    STATE(type)

    void SetColor(int ability);
    void Init(bool isFinish, bool isCur, bool isDefault); // which of its looks

private:
    Ref<Object> defaultObj, line; // the line leads here
    Ref<Picture> curStatusObj, finishObj;
    int type = 0; // the ability
};

// The child answers one question after another.
class DeepEvaPanel : public Component {
public:
    FIELDS(Questions, asker, titleText, evaCountTxt, progressPar, evaProgressPfb, EvaProgressBar, finishAnim, RoundAnim,
        evaluation)
    METHODS(TimeEndAnswerQuestion, SetProgressInitValue, ProgressUp, PlayProgressAnimationEnd, Begin, StopMusic,
        TimeSpent, ProgressAnimationEnd, ReportNodeOpen, onFinish, ShowQuestion, OnAnswer, InitProgress, SetTitle,
        ShowNextQuestion)
    STATE(abilities, evaProgressItems, current, began)

    void Created() override;
    void Begin(std::vector<EvaQuestionEntity> questions);
    void StopMusic();
    float TimeSpent() const; // since the first question

    // For modules, whose templates may add a clock, a bar and a closing animation
    void TimeEndAnswerQuestion(int question); // ends the evaluation at once
    void SetProgressInitValue(float most);
    void ProgressUp();
    Routine ProgressAnimationEnd();
    void PlayProgressAnimationEnd();
    void ReportNodeOpen(); // after it; does nothing itself

    DeepEvaluationManager evaluation;
    Event<> onFinish;

private:
    void InitProgress(); // a mark for each ability
    void SetTitle(int ability);
    void ShowQuestion(size_t number);
    void ShowNextQuestion();
    void OnAnswer(size_t option);

    std::vector<Ref<EvaQuestion>> Questions; // two, which take turns
    Ref<Object> asker;                       // 亮亮
    Ref<Label> titleText, evaCountTxt;
    Ref<Object> progressPar, evaProgressPfb;
    std::vector<int> abilities; // that are asked, in their order
    std::vector<Ref<EvaProgressItem>> evaProgressItems;
    Ref<Slider> EvaProgressBar;
    Ref<CommonAnimationNew> finishAnim, RoundAnim;
    size_t current = 0;
    double began = 0;
};
