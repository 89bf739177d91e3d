#include "pages/questions/QuestionsAssessedPage.h"
#include "account/LoginPage.h"
#include "account/NewGuideManager.h"
#include "account/UserInfoModel.h"
#include "framework/LoadingPnl.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/home/MainPage.h"
#include "pages/questions/FormPanels.h"
#include "pages/questions/QuestionPanels.h"
#include "stage/HotFix.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"

COMPONENT(QuestionsAssessedPage, Page)

constexpr float patience = 3; // Nobody waits longer, whatever the network does.

static const Filler isNew(
    LoginPage::openFirstQuestions, [] { PageManager::Instance->OpenPage<QuestionsAssessedPage>(); });

void QuestionsAssessedPage::Init()
{
    HOTFIX();
    Page::Init();
    for (const Ref<QuestionPanelBase>& panel : panels) {
        panel->page = this;
        panel->Init();
    }
    if (startBtn)
        InitForm();
}

void QuestionsAssessedPage::Open()
{
    HOTFIX();
    Page::Open();
    NextPanel();
}

// ---- One panel after another ----

void QuestionsAssessedPage::NextPanel()
{
    HOTFIX();
    ++curPanelIndex;
    ShowPanel();
}

void QuestionsAssessedPage::PreviousPanel()
{
    HOTFIX();
    if (curPanelIndex <= 0 || maskBlock->IsActive()) // An answer was given just now.
        return;
    ShowMask(true);
    --curPanelIndex;
    ShowPanel();
}

void QuestionsAssessedPage::ShowPanel()
{
    HOTFIX();
    if (curPanelIndex >= int(panels.size()))
        return EnterGame();
    lastPanel = curPanel;
    if (lastPanel)
        lastPanel->Close();
    curPanel = panels[curPanelIndex];
    curPanel->Open();
    curPanel->RefreshView();
}

void QuestionsAssessedPage::ShowMask(bool isShown)
{
    HOTFIX(isShown);
    maskBlock->SetActive(isShown);
}

// The plan begins with what suits the child.
static void SendPreferences(std::string_view wished, bool isReading)
{
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_TRAINING_PREFERENCES_C2S);
    if (!wished.empty())
        msg.mutable_requestusertrainingpreferences()->set_preferencesid(std::string(wished));
    msg.mutable_requestusertrainingpreferences()->set_islanguage(isReading);
    OfflineManager::Instance()->SendSafely("QuestionPreferences", msg);
}

void QuestionsAssessedPage::EnterGame()
{
    HOTFIX();
    if (_ageType != protocol::AgeType()) { // Not all panels ask.
        SendProfile(_sex, _ageType, protocol::USER_IDENTITY_KID);
        SendPreferences("", isLanguage);
    }
    Finish();
}

void QuestionsAssessedPage::SetBirthDay(DateTime date)
{
    HOTFIX(date);
    const int age = RuntimeTool::GetAgeByNow(date);
    _ageType = age < 7 ? protocol::AGE_TYPE_3_6 : protocol::AGE_TYPE_7_10;
    if (const Ref<QuestionUserInfoPnl> asked = Find<QuestionUserInfoPnl>())
        asked->currentAge = age;
}

void QuestionsAssessedPage::HideProgress()
{
    HOTFIX();
    topProgress->SetActive(false);
}

// ---- What is told to the server. All of it waits on the device until the server has it. ----

void QuestionsAssessedPage::SendProfile(protocol::Sex sex, protocol::AgeType age, protocol::UserIdentity identity)
{
    HOTFIX(sex, age, identity);
    // Only what was answered: it may have to wait, and the child be renamed on another device meanwhile.
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_RESET_USER_INFO_C2S);
    protocol::SimpleUserInfo& changed = *msg.mutable_requestresetuserinfo()->mutable_simpleinfo();
    changed.set_age(-1); // not given
    changed.set_sex(sex);
    changed.set_agetype(age);
    changed.set_useridentity(identity);
    UserInfoModel::Instance().ChangeProfile(changed);
    OfflineManager::Instance()->SendSafely("QuestionSelfInfo", msg);
}

void QuestionsAssessedPage::SendMessageUserAction()
{
    HOTFIX();
    SendPreferences("8", questionLanguagePnl->isLanguage);
    Finish();
}

void QuestionsAssessedPage::Finish()
{
    isFinishing = true;
    NewGuideManager::Report(protocol::ACTION_LOGIN_GUIDE_EVALUATION, this,
        [this](const protocol::Msg_S2C& answer) { RequestUserActionCommonResut(answer.commonresult()); });
    if (!MiscUtils::IsNetworkConnecting())
        return Leave(true);
    waiting = LoadingPnl::OnButton();
    AfterReal(patience, [this] { Leave(true); });
}

void QuestionsAssessedPage::RequestUserActionCommonResut(const protocol::CommonResult_S2C& result)
{
    HOTFIX(result);
    isFinishing = true; // also for a module that asks before the last question
    Leave(result.success());
}

// What the server has refused is asked again at the next start.
void QuestionsAssessedPage::Leave(bool isAccepted)
{
    if (!std::exchange(isFinishing, false))
        return;
    const std::string device = MiscUtils::GetDeviceUniqueIdentifier(), user = *Session::userId;
    if (isAccepted) {
        if (user == device || UserInfoModel::Instance().simple.loginType == protocol::LOGIN_BY_GUEST)
            UserInfoModel::IsDeviceFinishQues = true;
        Preferences::SetInt("isFinishQuestionAction" + user, 1);
    }
    if (waiting)
        waiting->Destroy();
    OpenMainPage();
}

void QuestionsAssessedPage::OpenMainPage()
{
    HOTFIX();
    MainPage::OpenMainPage(InterfaceType::None, true);
}
