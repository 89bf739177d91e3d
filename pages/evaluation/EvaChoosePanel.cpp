#include "pages/evaluation/EvaChoosePanel.h"
#include "account/UserInfoModel.h"
#include "framework/TipManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "widgets/UiEventListener.h"
#include <fmt/format.h>

COMPONENT(EvaChoosePanel, Component)

using namespace protocol;

void EvaChoosePanel::Created()
{
    const auto tapped = [this](Ref<Object> button, std::function<void()> deed) {
        UiEventListener::Get(button, "ButtonClick")->onClick.Add(this, [deed = std::move(deed)](Ref<Object>) {
            deed();
        });
    };
    tapped(baseBtn, [this] { Start(false); });
    tapped(advanceBtn, [this] { Start(true); });
    tapped(historyReprotBtn, [this] { switchPanl->SetActive(true); });
    tapped(switchPanlCloseBtn, [this] { switchPanl->SetActive(false); });
    tapped(tabBase, [this] { onReport(KindOf(false)); });
    tapped(tabAdvance, [this] { onReport(KindOf(true)); });
    UserInfoModel& user = UserInfoModel::Instance();
    RefreshOrInitSimpleInfo(user.simple);
    user.userSimpleInfoChange.Add<&EvaChoosePanel::RefreshOrInitSimpleInfo>(this);
}

SurveyReportEnum EvaChoosePanel::KindOf(bool isAdvanced)
{
    HOTFIX_STATIC(isAdvanced);
    if (UserInfoModel::Instance().simple.ageType == AGE_TYPE_7_10)
        return isAdvanced ? SURVEY_REPORT_7_10_VIP : SURVEY_REPORT_7_10;
    return isAdvanced ? SURVEY_REPORT_3_6_VIP : SURVEY_REPORT_3_6;
}

void EvaChoosePanel::RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info)
{
    HOTFIX(info);
    constexpr int sizes[] = { 36, 30 }; // on the button, and in the list of reports
    const char* ages = info.ageType == AGE_TYPE_7_10 ? "7-10" : "3-6";
    for (size_t i = 0; i < std::size(sizes); ++i) {
        const std::string note = fmt::format(" <size={}>({}岁)</size>", sizes[i], ages);
        baseTitles.at(i)->SetText("基础版" + note);
        advanceTitles.at(i)->SetText("进阶版" + note);
    }
}

void EvaChoosePanel::RefreshStatus(const RequestUserSurveyStatus_S2C& status)
{
    HOTFIX(status);
    if (status.reporttype() == KindOf(false))
        isBaseFinish = status.surveystatus() == 1;
    if (status.reporttype() == KindOf(true))
        isAdvanceFinish = status.surveystatus() == 1;
}

void EvaChoosePanel::Start(bool isAdvanced)
{
    HOTFIX(isAdvanced);
    if (isAdvanced ? isAdvanceFinish : isBaseFinish)
        return TipManager::OpenTip(TipType::SimpleTip, "今日测评已完成，请明日再来~");
    onStart(KindOf(isAdvanced));
}
