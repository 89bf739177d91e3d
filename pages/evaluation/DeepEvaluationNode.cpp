#include "pages/evaluation/DeepEvaluationNode.h"
#include "account/UserInfoModel.h"
#include "framework/Doors.h"
#include "framework/Invitation.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "pages/evaluation/DeepReportPanl.h"
#include "pages/evaluation/DeepSharePanl.h"
#include "pages/parents/BirthSelectNode.h"
#include "pages/plan/GameTaskListNode.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(DeepEvaluationNode, Node)

using namespace protocol;

void DeepEvaluationNode::Init()
{
    HOTFIX();
    Node::Init();
    const auto tapped = [this](Ref<Object> button, std::function<void()> deed) {
        UiEventListener::Get(button, "ButtonClick")->onClick.Set(this, [deed = std::move(deed)](Ref<Object>) {
            deed();
        });
    };
    evaChoosePanel->onStart.Add<&DeepEvaluationNode::ShowMenu>(this);
    evaChoosePanel->onReport.Add<&DeepEvaluationNode::RequestReport>(this);
    EvalPanel->onFinish.Add<&DeepEvaluationNode::SendReport>(this);
    menuPanel->onJoin.Add<&DeepEvaluationNode::StartEvaluation>(this);
    menuPanel->onClose.Add<&DeepEvaluationNode::PhysicClose>(this);
    tapped(btnBack, [this] { CloseClick(); });
    for (const Ref<Object>& button : btnsClose)
        tapped(button, [this] { Close(true); });
    tapped(changeAgeBtn, [this] { ShowChangeAgePanl(); });
    tapped(understandBtn, [this] { ShowHelp(understandPanl); });
    tapped(eiNumBtn, [this] { ShowHelp(EiNumPanl); });
    tapped(AnalysisBtn, [this] { ShowHelp(AnalysisPanl); });
    for (const Ref<Object>& button : helpCloseBtns)
        tapped(button, [this] { ShowHelp(nullptr); });
    UserInfoModel::Instance().userSimpleInfoChange.Add(this, [this](const auto&) { RequestStatus(); });
    MessageProcessor::Hear(this, REQUEST_USER_SURVEY_STATUS_S2C, [this](const Msg_S2C& answer, const auto&) {
        evaChoosePanel->RefreshStatus(answer.requestusersurveystatus());
    });
    MessageProcessor::Hear(this, REQUEST_USER_SURVEY_REPORT_S2C, [this](const Msg_S2C& answer, const auto&) {
        if (!EvalPanel->object->IsActive()) // It would cover the questions.
            OpenReportPanl(answer);
    });
}

void DeepEvaluationNode::Open()
{
    HOTFIX();
    Node::Open();
    ShowPanel(evaChoosePanel->object);
    After(0, [this] {
        if (!dayNum) // Else nothing is to be chosen.
            RequestStatus();
    });
}

void DeepEvaluationNode::ShowPanel(Ref<Object> shown)
{
    HOTFIX(shown);
    menuPanel->object->SetActive(false);
    for (Object* panel : { evaChoosePanel->object, EvalPanel->object, ReportPanl->object })
        panel->SetActive(Ref(panel) == shown);
}

void DeepEvaluationNode::ShowHelp(Ref<Object> shown)
{
    HOTFIX(shown);
    for (const Ref<Object>& panel : { understandPanl, EiNumPanl, AnalysisPanl })
        panel->SetActive(Ref(panel) == shown);
}

// ---- The child's age decides what is asked ----

void DeepEvaluationNode::ShowChangeAgePanl()
{
    HOTFIX();
    BirthSelectNode::Open(UserInfoModel::Instance().simple.birthday, [node = Ref(this)](DateTime date) {
        if (node)
            node->SetBirthDay(date);
    });
}

// When the server has accepted it, the child's profile tells of the change.
void DeepEvaluationNode::SetBirthDay(DateTime date)
{
    HOTFIX(date);
    Msg_C2S msg = MessageProcessor::Request(REQUEST_RESET_USER_INFO_C2S);
    SimpleUserInfo& profile = *msg.mutable_requestresetuserinfo()->mutable_simpleinfo();
    profile = UserInfoModel::Instance().SimpleUser();
    profile.set_birthday(MiscUtils::GetMillisecondsTimeStampByDateTime(date));
    profile.set_agetype(RuntimeTool::GetAgeByNow(date) < 7 ? AGE_TYPE_3_6 : AGE_TYPE_7_10);
    MessageProcessor::Await(this, msg, [](const Msg_S2C& answer) {
        if (answer.commonresult().success())
            TipManager::OpenTip(TipType::SimpleTip, "SAVED");
    });
}

// ---- What was done before ----

void DeepEvaluationNode::RequestStatus()
{
    HOTFIX();
    MessageProcessor::StopWaiting(this, REQUEST_USER_SURVEY_STATUS_C2S); // The child was of another age.
    const auto answered = [this](const Msg_S2C& answer) {
        evaChoosePanel->RefreshStatus(answer.requestusersurveystatus());
    };
    for (const bool isAdvanced : { false, true }) {
        Msg_C2S msg = MessageProcessor::Request(REQUEST_USER_SURVEY_STATUS_C2S);
        msg.mutable_requestusersurveystatus()->set_reporttype(EvaChoosePanel::KindOf(isAdvanced));
        MessageProcessor::Await(this, msg, answered, nullptr, { .how = Asking::UntilAnswered });
    }
}

void DeepEvaluationNode::RequestReport(SurveyReportEnum kind)
{
    HOTFIX(kind);
    MessageProcessor::StopWaiting(this, REQUEST_USER_SURVEY_REPORT_C2S); // for the other one
    Msg_C2S msg = MessageProcessor::Request(REQUEST_USER_SURVEY_REPORT_C2S);
    msg.mutable_requestusersurveyreport()->set_reporttype(kind);
    MessageProcessor::Await(this, msg, [this](const Msg_S2C& answer) { OpenReportPanl(answer); });
}

void DeepEvaluationNode::OpenReportPanl(const Msg_S2C& answer)
{
    HOTFIX(answer);
    ShowPanel(ReportPanl->object);
    shareBtn->SetActive(!Doors::SharePage().empty());
    UiEventListener::Get(shareBtn, "ButtonClick")
        ->onClick.Set(
            this, [this, report = answer.requestusersurveyreport()](Ref<Object>) { SharePanl->Share(report); });
    ReportPanl->SetView(answer.requestusersurveyreport());
}

// ---- An evaluation ----

void DeepEvaluationNode::ShowMenu(SurveyReportEnum kind)
{
    HOTFIX(kind);
    MessageProcessor::StopWaiting(this, REQUEST_USER_SURVEY_REPORT_C2S); // It would cover the questions.
    surveyReportEnum = kind;
    menuPanel->object->SetActive(true);
}

void DeepEvaluationNode::StartEvaluation()
{
    HOTFIX();
    std::vector<EvaQuestionEntity> questions = EvaQuestionManager::GenerateQuestionList(surveyReportEnum);
    if (questions.empty())
        return TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
    ShowPanel(EvalPanel->object);
    EvalPanel->Begin(std::move(questions));
}

void DeepEvaluationNode::ExitEvaluation()
{
    HOTFIX();
    EvalPanel->StopMusic();
    EvalPanel->evaluation.Begin({});
    surveyReportEnum = SURVEY_REPORT_NORMAL;
    ShowPanel(evaChoosePanel->object);
}

void DeepEvaluationNode::SendReport()
{
    HOTFIX();
    Msg_C2S msg = MessageProcessor::Request(REQUEST_USER_SURVEY_REPORT_C2S);
    RequestUserSurveyReport_C2S& report = *msg.mutable_requestusersurveyreport();
    EvalPanel->evaluation.FillReport(report);
    report.set_time(fmt::format("{:.0f}", EvalPanel->TimeSpent()));
    report.set_reporttype(surveyReportEnum);
    if (dayNum > 0) {
        report.set_istask(true);
        report.set_days(dayNum);
    }
    Send(msg);
}

// Nothing is lost without a network: it can be sent again until it has arrived.
void DeepEvaluationNode::Send(const Msg_C2S& report)
{
    HOTFIX(report);
    MessageProcessor::Await(
        this, report, [this](const Msg_S2C& answer) { OpenReportPanl(answer); },
        [this, report] {
            TipManager::OpenTip(
                TipType::ChooseTip, "30012000668", 0,
                [node = Ref(this), report] {
                    if (node)
                        node->Send(report);
                },
                [node = Ref(this)] {
                    if (node)
                        node->Close(true);
                },
                "重试", "退出");
        });
}

// ---- The way out ----

void DeepEvaluationNode::CloseClick()
{
    HOTFIX();
    TipManager::OpenTip(TipType::ChooseTip, "30012000669", 0, [node = Ref(this)] {
        if (!node)
            return;
        node->isSkip = true;
        node->EvalPanel->StopMusic();
        node->Close(true);
    });
    Invitation::InviteToTip("EvaLeave");
}

// The back key goes back by one step.
void DeepEvaluationNode::PhysicClose()
{
    HOTFIX();
    if (SharePanl->object->IsActive())
        return SharePanl->object->SetActive(false);
    for (const Ref<Object>& panel : { understandPanl, EiNumPanl, AnalysisPanl })
        if (panel->IsActive())
            return ShowHelp(nullptr);
    if (EvalPanel->object->IsActive())
        return CloseClick();
    if (!menuPanel->object->IsActive())
        return Close(true);
    menuPanel->object->SetActive(false);
    if (dayNum > 0) {
        isSkip = true;
        Close(true);
    }
}

void DeepEvaluationNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    Node::Close(isActiveClose);
    if (std::exchange(dayNum, 0) == 0)
        return;
    GameTaskListNode::OpenTaskList();
    if (const Ref<GameTaskListNode> list = NodeManager::GetNode<GameTaskListNode>()) {
        if (isSkip)
            list->SendSkip();
        else
            list->RequestTask(list->nowDay + 1);
    }
}

static const HotModule::Word kind { "DeepEvaluationNode.surveyReportEnum", // which evaluation runs
    [](Ref<DeepEvaluationNode> node) { return node->Kind(); } };

// ---- A day of the training plan ends with it ----

void DeepEvaluationNode::OpenOnDay(int day, SurveyReportEnum kind)
{
    HOTFIX(day, kind);
    dayNum = day;
    evaChoosePanel->object->SetActive(false);
    ShowMenu(kind);
}

static const Filler opened(GameTaskListNode::openSurvey, [](int day, SurveyReportEnum kind) {
    if (const Ref<DeepEvaluationNode> node = NodeManager::OpenNode<DeepEvaluationNode>())
        node->OpenOnDay(day, kind);
});
