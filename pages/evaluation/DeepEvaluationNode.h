#pragma once
#include "framework/Node.h"
#include "pages/evaluation/DeepEvaMenuPanel.h"
#include "pages/evaluation/DeepEvaPanel.h"
#include "pages/evaluation/EvaChoosePanel.h"
#include "utils/Dates.h"

class DeepReportPanl;
class DeepSharePanl;
namespace protocol {
class Msg_C2S;
class Msg_S2C;
}

// The in-depth evaluation: it is chosen, answered by the child, and reported to the parents.
class DeepEvaluationNode : public Node {
public:
    FIELDS(evaChoosePanel, menuPanel, EvalPanel, btnBack, ReportPanl, SharePanl, shareBtn, btnsClose, changeAgeBtn,
        understandBtn, eiNumBtn, AnalysisBtn, understandPanl, EiNumPanl, AnalysisPanl, helpCloseBtns)
    METHODS(OpenOnDay, SetBirthDay, ShowPanel, ShowMenu, RequestStatus, RequestReport, StartEvaluation, SendReport,
        Send, OpenReportPanl, CloseClick, ShowHelp, ShowChangeAgePanl, ExitEvaluation)
    STATE(dayNum, isSkip)

    void Init() override;
    void Open() override;
    void PhysicClose() override;
    void Close(bool isActiveClose = true) override;
    void OpenOnDay(int day, protocol::SurveyReportEnum kind); // of the training plan, which goes on afterwards
    void SetBirthDay(DateTime date);
    protocol::SurveyReportEnum Kind() const { return surveyReportEnum; }

private:
    void ShowPanel(Ref<Object> shown);
    void ShowMenu(protocol::SurveyReportEnum kind);
    void RequestStatus();
    void RequestReport(protocol::SurveyReportEnum kind);
    void StartEvaluation();
    void ExitEvaluation(); // for modules: back to the choice; what was answered is lost
    void SendReport();
    void Send(const protocol::Msg_C2S& report);
    void OpenReportPanl(const protocol::Msg_S2C& answer);
    void CloseClick();
    void ShowHelp(Ref<Object> shown);
    void ShowChangeAgePanl();

    Ref<EvaChoosePanel> evaChoosePanel;
    Ref<DeepEvaMenuPanel> menuPanel;
    Ref<DeepEvaPanel> EvalPanel;
    Ref<Object> btnBack; // out of the questions
    Ref<DeepReportPanl> ReportPanl;
    Ref<DeepSharePanl> SharePanl;
    Ref<Object> shareBtn;
    std::vector<Ref<Object>> btnsClose; // which leave the node
    Ref<Object> changeAgeBtn;
    Ref<Object> understandBtn, eiNumBtn, AnalysisBtn; // what is explained
    Ref<Object> understandPanl, EiNumPanl, AnalysisPanl;
    std::vector<Ref<Object>> helpCloseBtns;

    protocol::SurveyReportEnum surveyReportEnum {};
    int dayNum = 0;      // of the training plan; 0: none
    bool isSkip = false; // The child has left in the middle.
};
