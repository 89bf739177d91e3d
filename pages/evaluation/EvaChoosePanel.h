#pragma once
#include "stage/Event.h"
#include "stage/Label.h"
#include "stage/Object.h"

namespace protocol {
class RequestUserSurveyStatus_S2C;
enum SurveyReportEnum : int;
}
struct SimpleUserInfoModel;

// The parents choose the basic or the advanced evaluation, each once a day, or look at the last report of either.
class EvaChoosePanel : public Component {
public:
    FIELDS(baseBtn, advanceBtn, historyReprotBtn, switchPanl, switchPanlCloseBtn, tabBase, tabAdvance, baseTitles,
        advanceTitles)
    METHODS(RefreshOrInitSimpleInfo, RefreshStatus, KindOf, onStart, onReport, Start)
    STATE(isBaseFinish, isAdvanceFinish)

    void Created() override;
    void RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info);
    void RefreshStatus(const protocol::RequestUserSurveyStatus_S2C& status);
    static protocol::SurveyReportEnum KindOf(bool isAdvanced); // for the child's age

    Event<protocol::SurveyReportEnum> onStart, onReport;

private:
    void Start(bool isAdvanced);

    Ref<Object> baseBtn, advanceBtn, historyReprotBtn;
    Ref<Object> switchPanl, switchPanlCloseBtn; // which report
    Ref<Object> tabBase, tabAdvance;
    std::vector<Ref<Label>> baseTitles, advanceTitles;
    bool isBaseFinish = false, isAdvanceFinish = false; // today
};
