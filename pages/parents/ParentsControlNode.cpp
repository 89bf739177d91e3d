#include "pages/parents/ParentsControlNode.h"
#include "account/LoginPage.h"
#include "account/UserInfoModel.h"
#include "framework/AudioManager.h"
#include "framework/Doors.h"
#include "framework/MultilingualManager.h"
#include "framework/NativeMusicTools.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/parents/EyeShiedPnl.h"
#include "pages/parents/TimeLimit.h"
#include "pages/start/UpdateVersionTipNode.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include <fmt/format.h>

COMPONENT(ParentsControlNode, Node)

static std::string TextOf(bool value) { return value ? "True" : "False"; }
static std::string Words(std::string_view id) { return MultilingualManager::GetTextDescribeFromId(id); }

void ParentsControlNode::Init()
{
    HOTFIX();
    Node::Init();
    SettingsList::Lead(timeLimitBtn, [this] {
        if (const Ref<Node> picker = NodeManager::OpenFloatNode("SelectTimeLimitPanl"))
            picker->afterClose = [this] { InitTimeLimitTxt(); };
    });
    SettingsList::Lead(trainRemaind, Doors::Node("TrainingRemaindNode"));
    SettingsList::Lead(bindWQ, Doors::Node("BindWQNode"));
    SettingsList::Lead(
        setResetPswdBtn, Doors::Node("SetResetPasswordNode") ? [this] { SetResetPswdBtnClick(); } : Doors::Door());
    SettingsList::Lead(courses, Doors::Node("ParentsVideoNode"));
    SettingsList::Lead(suggestWhitHelp, Doors::Node("FeedBackNode", true));
    SettingsList::Lead(
        recommendFriendsBtn, Doors::SharePage().empty() ? Doors::Door() : [this] { RecommendFriendsBtnClick(); });
    SettingsList::Lead(downLoadBtn, SettingsList::ToWebsite());
    SettingsList::Lead(
        evaluateUsBtn, NativeMarketTools::HasAnyMarket() ? [] { NativeMarketTools::OpenMarket(); } : Doors::Door());
    SettingsList::Lead(clearCacheBtn, [this] { clearCachePanl->SetActive(true); });
    SettingsList::Lead(checkVersionBtn, [this] { UpdataVersionBtnClick(); });
    SettingsList::Lead(aboutUsBtn, Doors::Node("AboutUsPanl", true));
    SettingsList::Lead(exitBtn, [this] { ExitBtnClick(); });
    SettingsList::Lead(btnLogOut, Doors::Node("LogOutNode"));
    versionTxt->SetText(MiscUtils::GetVersionName());
    Switches();
    UserInfoModel::Instance().userOtherInfoChange.Add(this, [this](const auto&) { Refresh(); });
    OfflineManager::Instance()->refreshOffline.Add(this, [this](bool) { Refresh(); });
    TimeLimitTimerNew::Instance()->onPeriod.Add<&ParentsControlNode::InitTimeLimitTxt>(this);
}

void ParentsControlNode::Open()
{
    HOTFIX();
    Node::Open();
    Refresh();
    InitTimeLimitTxt();
}

void ParentsControlNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

// ---- Sound and light ----

void ParentsControlNode::Switches()
{
    HOTFIX();
    const Ref<AudioManager> audio = AudioManager::Instance();
    musicTog->Set(!audio->GetMusicMute());
    soundTog->Set(!audio->GetSoundMute());
    eyeShieldTog->Set(EyeShiedPnl::IsOpen());
    musicTog->onChange.Add(this, [this, audio](bool isOn) {
        LogUtils::Log("音乐 : " + TextOf(isOn));
        audio->SetMusicMute(!isOn);
        if (isOn)
            audio->PlayGameBgm();
        else
            NativeMusicTools::StopMusic(true);
        ReportMusicIsOn();
    });
    soundTog->onChange.Add(this, [this, audio](bool isOn) {
        LogUtils::Log("音效 : " + TextOf(isOn));
        audio->SetSoundMute(!isOn);
        ReportSoundIsOn();
    });
    eyeShieldTog->onChange.Add(this, [](bool isOn) { EyeShiedPnl::OpenEyeShieldPnl(isOn); });
}

void ParentsControlNode::ReportMusicIsOn()
{
    HOTFIX();
    Report("MusicAction", protocol::ACTION_SETTING_MUSIC, musicTog->IsSet());
}

void ParentsControlNode::ReportSoundIsOn()
{
    HOTFIX();
    Report("SoundAction", protocol::ACTION_SETTING_SOUND, soundTog->IsSet());
}

void ParentsControlNode::Report(std::string_view key, int action, bool isOn)
{
    HOTFIX(key, action, isOn);
    if (!protocol::ActionType_IsValid(action))
        throw std::invalid_argument("there is no such action");
    Preferences::SetInt("soundKey", isOn); // the last of both; what is heard follows the mutes
    if (isTold)
        return;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_USER_ACTION_C2S);
    protocol::ActionStatus& status = *msg.mutable_reportuseraction()->add_actions();
    status.mutable_action()->set_type(protocol::ActionType(action));
    status.set_finish(isOn);
    OfflineManager::Instance()->SendSafely(key, msg);
}

void ParentsControlNode::RequestMusicAndSoundAreOn()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_ACTION_C2S);
    for (const protocol::ActionType type : { protocol::ACTION_SETTING_MUSIC, protocol::ACTION_SETTING_SOUND })
        msg.mutable_requestuseraction()->add_actions()->set_type(type);
    MessageProcessor::SendHttpMessage(msg);
}

static const MessageProcessor::Arrival switches { protocol::REQUEST_USER_ACTION_S2C,
    [](const protocol::Msg_S2C& msg) {
        if (const Ref<ParentsControlNode> node = NodeManager::GetNode<ParentsControlNode>())
            node->RequestUserAction(msg);
    } };

void ParentsControlNode::RequestUserAction(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    isTold = true;
    for (const protocol::ActionStatus& status : answer.requestuseraction().actions()) {
        const protocol::ActionType type = status.action().type();
        if (type != protocol::ACTION_SETTING_SOUND && type != protocol::ACTION_SETTING_MUSIC)
            continue;
        const bool isSound = type == protocol::ACTION_SETTING_SOUND;
        LogUtils::Log((isSound ? "用户操作行为结果---音效:" : "用户操作行为结果---音乐:") + TextOf(status.finish()));
        Preferences::SetInt("soundKey", status.finish());
        (isSound ? soundTog : musicTog)->Set(status.finish());
    }
    isTold = false;
}

// ---- Time ----

void ParentsControlNode::InitTimeLimitTxt()
{
    HOTFIX();
    const int left = TimeLimitTimerNew::Instance()->Left();
    timeLimitTimer->object->SetActive(left > 0);
    if (left == 0)
        return;
    timeLimitTimer->timeTxtFormat = Words("30012000100");
    timeLimitTimer->ResetTimer(true, float(left));
}

// ---- The account ----

void ParentsControlNode::Refresh()
{
    HOTFIX();
    RefreshBindWQStatus();
    RefreshSetPswd();
    ExitBtnShowOrNot();
}

void ParentsControlNode::RefreshBindWQStatus()
{
    HOTFIX();
    const UserOtherInfoModel& account = UserInfoModel::Instance().other;
    const bool isBound = account.isFinishBindQQ || account.isFinishBindWechat || account.isFinishBindPhone;
    const char* const bound = account.isFinishBindQQ && account.isFinishBindWechat && account.isFinishBindPhone
        ? "30000600560"
        : account.isFinishBindQQ     ? "30000600540"
        : account.isFinishBindWechat ? "30000600550"
        : account.isFinishBindPhone  ? "30000600370"
                                     : "30000600380";
    bindWQTxt->SetText(Words(bound));
    bindWQTxt->SetColor(isBound ? bindColor_yes : bindColor_no);
}

void ParentsControlNode::RefreshSetPswd()
{
    HOTFIX();
    const bool hasOne = UserInfoModel::Instance().other.isFinishSetPswd;
    setPswdTxt->SetText(Words(hasOne ? "30000600510" : "30000600350"));
}

void ParentsControlNode::ExitBtnShowOrNot()
{
    HOTFIX();
    exitBtn->SetActive(MiscUtils::IsNetworkConnecting());
    for (const Ref<SettingsList>& list : lists)
        list->Tidy();
}

void ParentsControlNode::SetResetPswdBtnClick()
{
    HOTFIX();
    if (OfflineManager::Instance()->IsOffline())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000490");
    if (UserInfoModel::Instance().other.isFinishBindPhone)
        NodeManager::OpenNode("SetResetPasswordNode");
    else
        TipManager::OpenTip(TipType::SimpleTip, "设置密码请先绑定手机号");
}

void ParentsControlNode::ExitBtnClick()
{
    HOTFIX();
    TipManager::OpenTip(TipType::ChooseTip, "30013000270", 0, [] {
        LoginPage::IsManuallyLogin = true;
        RuntimeTool::ExitLogin();
    });
}

// ---- The app ----

void ParentsControlNode::RecommendFriendsBtnClick()
{
    HOTFIX();
    Doors::shareLink({ "推荐好友", "10000000010", Doors::SharePage(), "30000300620" });
}

void ParentsControlNode::UpdataVersionBtnClick()
{
    HOTFIX();
    if (OfflineManager::Instance()->IsOffline())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000490");
    OfflineManager::RequestAppInfo(this, [this](const protocol::Msg_S2C& answer) { CheckVersionResult(answer); });
}

void ParentsControlNode::CheckVersionResult(const protocol::Msg_S2C& answer)
{
    HOTFIX(answer);
    const protocol::RequestAppInfo_S2C& info = answer.requestappinfo();
    LogUtils::Log(fmt::format("{}  {}  {}", info.updateinfo(), info.version(), info.size()));
    LogUtils::Log(
        fmt::format("{}  {}  {}", MiscUtils::GetVersionName(), info.version(), MiscUtils::GetBigVersionName()));
    LogUtils::Log(Preferences::GetText("versionNo"));
    UpdateVersionTipNode::OpenNode(info, true);
}

void ParentsControlNode::PhysicClose()
{
    HOTFIX();
    if (clearCachePanl->IsActive())
        clearCachePanl->SetActive(false);
    else
        Node::PhysicClose();
}
