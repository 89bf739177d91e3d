#pragma once
#include "framework/Page.h"
#include "pages/questions/QuestionCards.h"
#include "utils/Dates.h"
#include <map>

class QuestionLanguagePnl;
class QuestionPanelBase;
namespace protocol {
class CommonResult_S2C;
enum AgeType : int;
enum Sex : int;
enum UserIdentity : int;
}

// Where a new child gets to know 亮亮, before it comes home for the first time: some spoken questions, one after
// another. The templates QuestionsFormPage (more questions, in writing, for parents too) and QuestionsIntroPage (what
// the app is) are pages of this class, too.
class QuestionsAssessedPage : public Page {
public:
    FIELDS(panels, maskBlock, firstPnlAnim, startBtn, btnAgreement, btnPrivacy, sexPnlAnim, agePnlAnim, questionItemPf,
        questionPnl, questionLanguagePnl, languageAnim, directionAnim, finishAnim, topProgress, progressItems,
        progressLines, isLanguage, followQuestions)
    METHODS(NextPanel, PreviousPanel, ShowPanel, ShowMask, EnterGame, StartBtnClick, LoadQuestion, ChangeQuestion,
        SkipQuestions, RequestUserAnswerC2S, PlayPanelAnim, RefreshProgress, HideProgress, SendProfile,
        SendMessageUserAction, RequestUserActionCommonResut, OpenMainPage, SetBirthDay, resultAnswer)
    STATE(curPanel, lastPanel, curPanelIndex, isFinishing, waiting, questionModels, ageFollowQuestions)

    void Init() override;
    void Open() override;

    void NextPanel();
    void PreviousPanel();
    void ShowPanel();
    void ShowMask(bool isShown); // keeps fingers away while panels change
    void EnterGame();            // after the last panel

    protocol::Sex _sex {};
    protocol::AgeType _ageType {};
    void SetBirthDay(DateTime date); // in place of the age
    bool isLanguage = false;         // The child reads by itself.

    // ---- The written questions (Form.cpp) ----
    void StartBtnClick();
    void LoadQuestion(protocol::AgeType ageType);
    struct Answer {
        FIELDS(subjectId, answerId)
        int subjectId = 0;    // the question
        std::string answerId; // its letter
        bool operator==(const Answer&) const = default;
    };
    void ChangeQuestion(const Answer& answer, bool isRefreshFollow, Ref<UISwitchAnimation> last);
    void SkipQuestions(int question, Ref<UISwitchAnimation> last); // that one, and those that would follow
    void RequestUserAnswerC2S(bool isAnswered);
    void PlayPanelAnim(Ref<UISwitchAnimation> last, Ref<UISwitchAnimation> next);
    void RefreshProgress(int step);
    void HideProgress();
    Ref<UISwitchAnimation> firstPnlAnim, sexPnlAnim, agePnlAnim, languageAnim, directionAnim, finishAnim;
    std::vector<int> followQuestions; // still to be asked; the first one is on the screen
    std::vector<Answer> resultAnswer;

    // ---- What the server is told ----
    void SendProfile(protocol::Sex sex, protocol::AgeType age, protocol::UserIdentity identity);
    void SendMessageUserAction();
    void RequestUserActionCommonResut(const protocol::CommonResult_S2C& result);
    void OpenMainPage();

private:
    void InitForm();
    void LoadTables();
    Ref<UISwitchAnimation> AskQuestion(int id, bool isFirst);
    void AskLanguage(Ref<UISwitchAnimation> last);
    void Finish();
    void Leave(bool isAccepted);

    std::vector<Ref<QuestionPanelBase>> panels;
    Ref<QuestionPanelBase> curPanel, lastPanel;
    int curPanelIndex = -1;
    Ref<Object> maskBlock;
    bool isFinishing = false;
    Ref<Object> waiting; // shows that home will open

    Ref<Object> startBtn, btnAgreement, btnPrivacy, questionPnl, topProgress;
    Ref<QuestionPnlItem> questionItemPf;
    Ref<QuestionLanguagePnl> questionLanguagePnl;
    std::vector<Ref<QuestionProgressItem>> progressItems;
    std::vector<Ref<Toggle>> progressLines;
    std::map<int, QuestionModel> questionModels;
    std::vector<std::pair<int, int>> ageFollowQuestions; // age group, its first question
};
