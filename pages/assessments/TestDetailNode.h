#pragma once
#include "framework/Node.h"
#include "pages/assessments/TestModels.h"
#include "stage/Label.h"
#include "stage/Picture.h"

namespace protocol {
class RequestSurveyDetail_S2C;
}

// The current assessment before it is taken
class TestDetailNode : public Node {
public:
    FIELDS(introductionTemplate, theoryTemplate, testName, seePreviousReportButton, icon, questionCount,
        expectedDurationToFinish, introductionContainer, groupTheory, theoryContainer, groupDetails, shortDetails,
        expandButton, longDetails, bottomButton)
    METHODS(OpenTestDetailNode, SetReport, Fill, Expand, OnSeePreviousReportButtonClick)
    STATE(report)

    static void OpenTestDetailNode(const protocol::RequestSurveyDetail_S2C& answer);
    void Init() override;
    void Open() override;
    void SetReport(std::optional<Tests::Report> last); // that can be looked at from here

private:
    void Fill();
    void Expand();
    void OnSeePreviousReportButtonClick();

    Ref<Object> introductionTemplate, theoryTemplate, introductionContainer, groupTheory, theoryContainer;
    Ref<Object> seePreviousReportButton, groupDetails, expandButton, bottomButton;
    Ref<Picture> icon;
    Ref<Label> testName, questionCount, expectedDurationToFinish, shortDetails, longDetails;
    std::optional<Tests::Report> report;
};
