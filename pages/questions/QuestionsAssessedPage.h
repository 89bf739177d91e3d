#pragma once
#include "framework/Page.h"

class QuestionPanelBase;
namespace protocol {
class CommonResult_S2C;
enum AgeType : int;
enum Sex : int;
enum UserIdentity : int;
}

// Where a new child gets to know 亮亮, before it comes home for the first time: some spoken questions, one after
// another.
class QuestionsAssessedPage : public Page {
public:
    FIELDS(panels, maskBlock)

    void Init() override;
    void Open() override;

    void NextPanel();
    void ShowPanel();
    void ShowMask(bool isShown); // keeps fingers away while panels change
    void EnterGame();            // after the last panel

    protocol::Sex _sex {};
    protocol::AgeType _ageType {};
    bool isLanguage = false; // The child reads by itself.

    void SendProfile(protocol::Sex sex, protocol::AgeType age, protocol::UserIdentity identity);
    void SendMessageUserAction();
    void RequestUserActionCommonResut(const protocol::CommonResult_S2C& result);
    void OpenMainPage();

private:
    void Leave(bool isAccepted);

    std::vector<Ref<QuestionPanelBase>> panels;
    Ref<QuestionPanelBase> curPanel, lastPanel;
    int curPanelIndex = -1;
    Ref<Object> maskBlock;
    bool isLeaving = false;
};
