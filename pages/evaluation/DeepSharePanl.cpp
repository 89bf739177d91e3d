#include "pages/evaluation/DeepSharePanl.h"
#include "account/UserInfoModel.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "framework/RuntimeTool.h"
#include "framework/Screenshots.h"
#include "framework/UIUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/charts/LineChart.h"
#include "pages/evaluation/EvaQuestions.h"
#include <fmt/format.h>

COMPONENT(DeepSharePanl, Component)

void DeepSharePanl::Share(const protocol::RequestUserSurveyReport_S2C& report)
{
    HOTFIX(report);
    object->SetActive(true);
    SetData(report);
    Start(TakePicture());
}

void DeepSharePanl::SetData(const protocol::RequestUserSurveyReport_S2C& report)
{
    HOTFIX(report);
    RuntimeTool::LoadHeadbyHeadIdOrUrl([icon = headIcon](const Sprite& face) {
        if (icon)
            icon->SetSprite(face);
    });
    const std::string name = RuntimeTool::ReduceNickNameToLength(UserInfoModel::Instance().simple.nick, 13);
    nameTxt->SetText(name + " - 测评报告");
    sorceTxt->SetText(std::to_string(std::atoi(report.score().c_str())));
    timeTxt->SetText(UIUtils::GetTimeStrToMS(std::atoi(report.time().c_str())));
    CreateBroken(report.correctrate());
}

void DeepSharePanl::CreateBroken(const std::string& progress)
{
    HOTFIX(progress);
    const std::string rate = fmt::format("{:.0f}", std::atof(progress.c_str()) * 100);
    rightNumTxt->SetText(rate + "%");
    shareBroken->values = NormalDistribution();
    shareBroken->CreateDiagram(rate);
}

Routine DeepSharePanl::TakePicture()
{
    WAIT(Seconds(0.2f)); // The chart is drawn by then.
    UIUtils::PrintScreenNextFrame(
        [panel = Ref(this)](Pixels picture) {
            if (!panel || !panel->object->IsActive())
                return;
            panel->object->SetActive(false);
            Doors::shareLink({ .component = "测评报告",
                .title = "10000000010",
                .url = Doors::SharePage() + "/h5/?p=kp&u=",
                .text = "30000300620",
                .picture = std::move(picture) });
        },
        *card);
}
