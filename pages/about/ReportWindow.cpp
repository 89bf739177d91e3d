#include "pages/about/ReportWindow.h"
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/Label.h"
#include "utils/MiscUtils.h"

COMPONENT(ReportWindow, Node)

static const Filler opened(Doors::contentReport, [] { NodeManager::OpenFloatNode<ReportWindow>(); });

void ReportWindow::Init()
{
    HOTFIX();
    Node::Init();
    for (const Ref<Object>& button : { btnAttack, btnSex, btnFraud, btnNone })
        UIUtils::OnClick(button, [this, button] { Report(button->FindBelow<Label>()->Text()); });
}

void ReportWindow::Report(const std::string& reason)
{
    HOTFIX(reason);
    if (std::exchange(isSending, true))
        return;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_FEEDBACK_C2S);
    protocol::ReportFeedback_C2S& report = *msg.mutable_reportfeedback();
    report.set_feedbacktype(protocol::BUG_FEED_BACK);
    report.set_content("内容举报：" + reason);
    report.set_contactinfo("");
    report.set_appversion(MiscUtils::GetVersionName());
    MessageProcessor::Await(this, msg, nullptr, [this] {
        isSending = false;
        TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN");
    });
}

void ReportWindow::HearResult(bool isAccepted)
{
    HOTFIX(isAccepted);
    isSending = isAccepted; // After an objection, which was told, one may try again.
    if (!isAccepted)
        return;
    TipManager::OpenTip(TipType::SimpleTip, "REPORT_RECEIVED");
    Close(true);
}

static const MessageProcessor::Result sent { protocol::REPORT_FEEDBACK_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (const Ref<ReportWindow> window = NodeManager::GetNode<ReportWindow>())
            window->HearResult(result.success());
    } };
