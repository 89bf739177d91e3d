#pragma once
#include "pages/questions/QuestionCards.h"

class PanelScrollRectCenter;
namespace protocol {
enum AgeType : int;
enum Sex : int;
enum UserIdentity : int;
}

// Who answers, and about whom: parent or child, boy or girl, how old
class QuestionUserInfoPnl : public Component {
public:
    FIELDS(page, userStatus, parentsTab, childTab, userStatusAnswer, des, questionFin, toggleMan, toggleWomen,
        sexAnswer, toggleAgeSix, toggleAgeTwelve, ageAnswer)
    METHODS(SelectIdentity, SelectSex, SelectAge, ContinueBtnClick)
    STATE(identity, _sex, _ageType, currentAge)

    void Started() override;
    void SelectIdentity(protocol::UserIdentity identity);
    void SelectSex(protocol::Sex sex);
    void SelectAge(protocol::AgeType ageType);
    void ContinueBtnClick();

    int currentAge = 0; // in years, where a birthday was chosen

private:
    Ref<QuestionsAssessedPage> page;
    Ref<UISwitchAnimation> userStatus;
    Ref<Toggle> parentsTab, childTab, toggleMan, toggleWomen, toggleAgeSix, toggleAgeTwelve;
    Ref<AnswerBubble> userStatusAnswer, sexAnswer, ageAnswer;
    Ref<Label> des, questionFin;            // speak to whoever answers
    protocol::UserIdentity identity { -1 }; // not asked yet
    protocol::Sex _sex { -1 };
    protocol::AgeType _ageType {};
};

class QuestionLanguagePnl : public Component {
public:
    FIELDS(page, tabYes, tabNo, userStatusAnswer, isLanguage)
    METHODS(Choice)

    void Started() override;
    void Choice(bool isYes);
    bool isLanguage = false;

private:
    Ref<QuestionsAssessedPage> page;
    Ref<Toggle> tabYes, tabNo;
    Ref<AnswerBubble> userStatusAnswer;
};

// What the child should become good at first. The names of the panels are the answers.
class DevelopDirectionPnl : public Component {
public:
    FIELDS(page, panelScroll, leftArrowBtn, rightArrowBtn, chooseBtn)
    METHODS(SetBtnStatus, ClickLeft, ClickRight, ChooseBtnClick)
    STATE(answerName)

    void Started() override;
    void Update() override; // The middle one is the largest.
    void SetBtnStatus(int position);
    void ClickLeft();
    void ClickRight();
    void ChooseBtnClick();

private:
    void MoveBy(int way);

    Ref<QuestionsAssessedPage> page;
    Ref<PanelScrollRectCenter> panelScroll;
    Ref<Button> leftArrowBtn, rightArrowBtn, chooseBtn;
    std::string answerName;
};

// Four lights come on, one after another; then the page tells the server, and home opens.
class FinishPanl : public Component {
public:
    FIELDS(page, title, rounds, lines, thinking, cheering)
    METHODS(PlaySound)

    void Started() override;

private:
    Routine Celebrate();
    static void PlaySound(const std::string& sound, const std::string& last); // which ends; "": none

    Ref<QuestionsAssessedPage> page;
    Ref<Label> title;
    std::vector<Ref<CommonAnimationNew>> rounds, lines;
    Ref<Object> thinking;              // 亮亮 before that,
    std::vector<Ref<Object>> cheering; // and after it
};
