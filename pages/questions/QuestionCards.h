#pragma once
#include "stage/Fields.h"
#include "stage/HotFix.h"
#include "stage/Label.h"
#include "stage/Picture.h"
#include "stage/Toggle.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/GradientColor.h"
#include "widgets/UISwitchAnimation.h"

class QuestionPnlItem;
class QuestionsAssessedPage;

// A row of the table "questionassessconfig"
struct QuestionModel {
    FIELDS(id, questionTxtId, questionSubTxtId, powerTxt, questionIconName, color, answerContentIds,
        answerFollowQuestions, questionType, limitAnswerCount)
    enum QuestionType { Radio = 1, Check1, Check2 }; // one answer; exactly so many; at least so many

    int id = 0;
    std::string questionTxtId, questionSubTxtId, powerTxt, questionIconName;
    std::string color; // of what the question is about, from left to right: "C6A8FF;B48CFF"
    std::vector<std::string> answerContentIds;
    std::vector<std::vector<int>> answerFollowQuestions; // what is asked after the first answer, and after the second
    int questionType = Radio, limitAnswerCount = 1;
};

// What was answered, in a bubble that stays for a moment
class AnswerBubble : public Component {
public:
    FIELDS(answerTxt, answerNumTxt, anim)
    METHODS(Show)
    void Show(std::string_view answer, std::string_view letter, std::function<void()> then = nullptr);

private:
    Ref<Label> answerTxt, answerNumTxt;
    Ref<CommonAnimationNew> anim;
};

// The answers to choose from
class QuestionOptionsPnl : public Component {
public:
    FIELDS(questionPnl, btnSure, radioOptionItemTemplate, checkOptionItemTemplate, optionsGroup)
    METHODS(InitAllAnswerOptions, NunberToChar, SelectOption, FinishAnswer)
    STATE(currentQuestionModel, picked)

    void InitAllAnswerOptions(const QuestionModel& model);
    static std::string NunberToChar(int number); // 1: "A"

private:
    void SelectOption(int number, bool isOn);
    void OnSure();
    void FinishAnswer();

    Ref<QuestionPnlItem> questionPnl;
    Ref<Object> btnSure, radioOptionItemTemplate, checkOptionItemTemplate, optionsGroup;
    QuestionModel currentQuestionModel;
    std::vector<int> picked; // numbers, in the order of the taps
};

// One question about the child. Each is a new copy of the page's template.
class QuestionPnlItem : public Component {
public:
    FIELDS(answer, uiSwitchAnim, jumpBtn, questionIcon, questionTitle, questionSubTitle, powerTxt, powerTxtBg, options,
        page, id)
    METHODS(InitQuestion, SetIcon, SetBgColor)

    void InitQuestion(const QuestionModel& model, bool isFirst); // isFirst: for modules
    void SetIcon(std::string_view iconName);
    void SetBgColor(std::string_view colors);

    Ref<QuestionsAssessedPage> page;
    Ref<AnswerBubble> answer;
    Ref<UISwitchAnimation> uiSwitchAnim;
    int id = 0;

private:
    Ref<Object> jumpBtn;
    Ref<Picture> questionIcon;
    Ref<Label> questionTitle, questionSubTitle, powerTxt;
    Ref<UiEffect::GradientColor> powerTxtBg;
    Ref<QuestionOptionsPnl> options;
};

// A step of the way through the questions
class QuestionProgressItem : public Component {
public:
    FIELDS(defaultObj, curStatusObj, finishObj, finishAnim)
    METHODS(Init, PlayFinishAnim)
    void Init(bool isFinish, bool isCur, bool isDefault);
    void PlayFinishAnim(bool isPlay);

private:
    Ref<Object> defaultObj, curStatusObj, finishObj;
    Ref<CommonAnimationNew> finishAnim;
};
