#include "pages/parents/MyPanl.h"
#include "account/LoginNode.h"
#include "account/NewGuideManager.h"
#include "account/UserInfoModel.h"
#include "framework/AudioManager.h"
#include "framework/DisplayTexts.h"
#include "framework/Doors.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OfflineManager.h"
#include "net/SocketClient.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "pages/help/FeedBackManager.h"
#include "pages/home/MainPage.h"
#include "pages/parents/ParentsVerifyNode.h"
#include "stage/HotFix.h"
#include "utils/MessageDispatcher.h"
#include "utils/MiscUtils.h"
#include "utils/Session.h"
#include "widgets/SafeAreaMoveDown.h"

COMPONENT(MyPanl, Component)

static Ref<MainPage> Home() { return PageManager::Instance->GetPage<MainPage>(); }

// Behind the gate, if it leads anywhere
static Doors::Door Gated(ParentsVerifyType type, const Doors::Door& door)
{
    return door ? [=] { ParentsVerifyNode::Open(type, door); } : Doors::Door();
}

// While a store looks at the app, what costs something or asks for much stays behind the gate.
static Doors::Door Reviewed(const Doors::Door& door)
{
    if (!door)
        return nullptr;
    return [door] {
        if (*NetWorkConfigUtils::IsIOSExamine && *NetWorkConfigUtils::iOSExamineIsRunning)
            ParentsVerifyNode::Open(ParentsVerifyType::callbackVerify, door);
        else
            door();
    };
}

void MyPanl::Started()
{
    HOTFIX();
    SafeAreaMoveDown::MoveDownUI(moveDownObjects, 44);
    SettingsList::Lead(changeDataBtn, Doors::Node("PersonalDataNode"));
    SettingsList::Lead(recommendFriendsBtn, Reviewed(Doors::Node("BoxNode")));
    SettingsList::Lead(taskPreferencesBtn, Doors::Node("TaskPreferenceNode", true));
    SettingsList::Lead(trainRemaindBtn, Doors::Node("ScienceBgNode", true));
    SettingsList::Lead(estimateBtn, Doors::Node("PromoterRecruitmentNode", true));
    SettingsList::Lead(downLoadBtn, SettingsList::ToWebsite());
    SettingsList::Lead(parentsSetBtn, Gated(ParentsVerifyType::settingVerify, Doors::Node("ParentsControlNode")));
    SettingsList::Lead(serviceCenterBtn, Gated(ParentsVerifyType::feedBackNodeVerify, Doors::Node("FeedBackNode")));
    SettingsList::Lead(
        limitTimeBtn, Gated(ParentsVerifyType::callbackVerify, Doors::Node("SelectTimeLimitPanl", true)));
    const Doors::Door evaluation = Doors::Node("DeepEvaluationNode");
    SettingsList::Lead(appraisalBtn,
        evaluation ? Reviewed([this, evaluation] {
            Home()->EndGuide();
            if (!std::exchange(Home()->isDidBrainTest, true))
                SendMessageUserAction(); // No guide leads there.
            evaluation();
        })
                   : Doors::Door());
    Home()->appraisalBtn = appraisalBtn;
    for (const Ref<SettingsList>& list : lists)
        list->Tidy();

    UserInfoModel::Instance().userSimpleInfoChange.Add<&MyPanl::RefreshOrInitSimpleInfo>(this);
    RefreshOrInitSimpleInfo(UserInfoModel::Instance().simple);
    MessageDispatcher::AddListener<&MyPanl::OnCustomerServiceRedDotRefresh>(
        MessageGameName::Game::OnCustomerServiceRedDotRefresh, this);
    OfflineManager::Instance()->refreshOffline.Add(this, [this](bool) { ShowOffline(); });
    ShowOffline();
    offlineModeTog->onChange.Add<&MyPanl::OfflineModeBtnClick>(this);
}

void MyPanl::Enabled()
{
    OfflineManager::Instance()->RefreshOffline();
    ShowOffline();
    FeedBackManager::SendMessageRequestFeedbackUnread(
        this, [this](bool isUnread) { OnCustomerServiceRedDotRefresh(isUnread); });
}

void MyPanl::RefreshOrInitSimpleInfo(const SimpleUserInfoModel& info)
{
    HOTFIX(info);
    RuntimeTool::LoadHeadbyHeadIdOrUrl([this](Sprite head) { ShowHeadSprite(std::move(head)); });
    nickName->SetText(RuntimeTool::ReduceNickNameToLength(info.nick, 13));
}

void MyPanl::ShowHeadSprite(Sprite head)
{
    HOTFIX(head);
    headImg->SetSprite(std::move(head));
}

void MyPanl::SendMessageUserAction()
{
    HOTFIX();
    NewGuideManager::Report(protocol::ACTION_BRAIN_TEST);
}

void MyPanl::OnCustomerServiceRedDotRefresh(const TransArg& isShown)
{
    HOTFIX(isShown);
    btnCallCenterRedItem->SetActive(isShown.BoolVal());
}

void MyPanl::CantOpenReprotTip()
{
    HOTFIX();
    TipManager::OpenTip(TipType::SimpleTip, "REPORT_NOT_READY", 3);
    AudioManager::Instance()->PlayTempSound("GrowthReportError", "CommonResources");
}

static const MessageProcessor::Result notReady { protocol::REQUEST_USER_REPORT_C2S,
    [](const protocol::CommonResult_S2C& result) {
        const Ref<MyPanl> panel = Home() ? Home()->object->FindBelow<MyPanl>(Object::WithHidden) : nullptr;
        if (panel && ErrorCodeOf(result) == protocol::ERROR_TASK_REPORT_ERROR)
            panel->CantOpenReprotTip();
    } };

void MyPanl::CopyTxt(const std::string& text)
{
    HOTFIX(text);
    if (text.empty())
        return;
    ThirdPartySdkManager::CopyToClipboard(text);
    TipManager::OpenTip(TipType::SimpleTip, "30000100080");
}

void MyPanl::RequestUserReportC2S()
{
    HOTFIX();
    MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_REPORT_C2S);
}

// ---- Without a network ----

// What the switch shows is what is: it follows, and does not ask again.
void MyPanl::ShowOffline()
{
    HOTFIX();
    isShowing = true;
    offlineModeTog->Set(!MiscUtils::IsNetworkConnecting());
    isShowing = false;
}

void MyPanl::OfflineModeBtnClick()
{
    HOTFIX();
    if (isShowing)
        return;
    if (MiscUtils::IsNetworkConnecting()) {
        TipManager::OpenTip(
            TipType::ChooseTip, "30013000610", 0,
            [] {
                OfflineManager::Instance()->StayOffline(true);
                if (const Ref<SocketClient> socket = SocketClient::GetSocketClient())
                    socket->CloseSocket();
            },
            nullptr);
    } else {
        OfflineManager::Instance()->StayOffline(false);
        if (MiscUtils::IsNetworkConnecting())
            Upload();
        else
            TipManager::OpenTip(TipType::SimpleTip, "30013000630");
    }
    ShowOffline();
}

void MyPanl::Upload()
{
    HOTFIX();
    OfflineManager::Instance()->CheckServerStatus([](bool isRunning) {
        if (!isRunning) {
            OfflineManager::Instance()->StayOffline(true);
            return TipManager::OpenTip(TipType::AlertTip, "30001000110");
        }
        if (Session::token->empty()) {
            TipManager::OpenTip(TipType::SimpleTip, "30013000640");
            if (const Ref<LoginNode> login = NodeManager::OpenNode<LoginNode>())
                login->VisitorLogin();
            return;
        }
        OutLineGameManager::Instance()->UploadingGameModel();
        if (OfflineManager::Instance()->IsNeedUpLoadOfflineData() && Home()) {
            Home()->UploadOfflineData();
        } else {
            TipManager::OpenTip(TipType::SimpleTip, "30013000640");
            MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
        }
        MessageProcessor::SendHttpMessage(protocol::REQUEST_SOCKET_HOST_C2S);
    });
}
