/*
 * Chooses the way in each time the page opens, and sets the session up by itself when there is no
 * server to ask. Open calls SetLoginType, which either goes on with the identity kept on the
 * device or opens a LoginNode and gives it one of three starts. IsManuallyLogin is static and so
 * outlasts a single page: the two fillers near the top can set it when a user leaves or signs in
 * elsewhere, and the next opening reads it. Init loads the channel table on which that choice
 * depends.
 */
#include "account/LoginPage.h"
#include "account/LoginNode.h"
#include "account/NewGuideManager.h"
#include "account/UserInfoModel.h"
#include "account/WidgetManager.h"
#include "content/Table.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/RuntimeTool.h"
#include "net/MessageProcessor.h"
#include "net/NetWorkConfigUtils.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"

COMPONENT(LoginPage, Page)

static const Table channels { "ChannelUserLogin", { { "Channel" }, { "LoginType", Table::Number } } };

// The next sign-in asks who comes, where the last one would lead straight back.
static const Filler left(RuntimeTool::forgetUser, [] {
    // The wish for another account is used up here, so that the next leaving does not act on it
    // again.
    if (Preferences::GetInt("OtherAccountLogin") == 1) {
        Preferences::SetInt("OtherAccountLogin", 0);
        UserInfoModel::IsLogonByPhone = false;
        LoginPage::IsManuallyLogin = true;
        LoginPage::isOldNumLogin = false;
    }
    if (UserInfoModel::IsLogonByWQ) {
        LoginPage::IsManuallyLogin = true;
        UserInfoModel::IsLogonByWQ = false;
    }
    UserInfoModel::ClearLoginState();
    UserInfoModel::Instance().SetReminderOnPhone(); // none: nobody trains here until the next sign-in
    WidgetManager::SendRefreshWidgetNull();
    NewGuideManager::Forget();
});

static const Filler elsewhere(MessageProcessor::onSignedInElsewhere, [] { LoginPage::IsManuallyLogin = true; });

void LoginPage::Init()
{
    HOTFIX();
    Page::Init();
    json = BundleManager::GetCommonJsonData("ChannelUserLogin", "CommonResources");
}

void LoginPage::Open()
{
    HOTFIX();
    Page::Open();
    SetLoginType();
}

std::string LoginPage::Channel()
{
    HOTFIX_STATIC();
    std::string text = MiscUtils::GetChannel();
    // tolower is undefined for negative values, so each byte goes in as an unsigned char.
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

// Whether this channel wants a registered account. One without a row does.
bool LoginPage::GetChannelLoginType(std::string_view channel) const
{
    HOTFIX(channel);
    const Json* row = json ? MiscUtils::MathJsonByIndex(*json, channel, 0) : nullptr;
    // Only a LoginType of 0 frees a channel from registration. A row without the number reads as
    // -1 and counts as wanting an account, as does a table that could not be loaded.
    return !row || row->TryGetInt("LoginType", -1) != 0;
}

void LoginPage::SetLoginType()
{
    HOTFIX();
    // The resting flag is cleared as it is read, so it diverts one opening and the next tries the
    // server again. Offline, the test stops at its first half and leaves the flag alone.
    if (OfflineManager::Instance()->IsOffline() || std::exchange(*EternalAppObject::isServerResting, false))
        return GoOnOffline();
    bool isAsked = true; // whether a stored token, rather than the device itself, leads in
    // After a deliberate leaving the channel is not consulted: isAsked stays true, so VisitorLogin
    // is not reached, and isMandatoryRegist keeps its last value. Otherwise, with LoginType 0, no
    // earlier sign-in by phone or WQ and no ending key, isAsked becomes false and a stored "tk"
    // leads to VisitorLogin.
    if (!*IsManuallyLogin) {
        isMandatoryRegist = GetChannelLoginType(Channel());
        isAsked = *isMandatoryRegist || UserInfoModel::IsLogonByPhone || UserInfoModel::IsLogonByWQ
            || Preferences::Has(UserInfoModel::endingKey); // The device itself would lead into a new one.
    }
    const Ref<LoginNode> node = NodeManager::OpenNode<LoginNode>();
    if (!node)
        return;
    if (isAsked)
        node->TryTokenLogin();
    else if (Preferences::Has("tk"))
        node->VisitorLogin();
    else
        node->ContentHideStatus(true);
}

void LoginPage::GoOnOffline()
{
    HOTFIX_STATIC();
    const std::string device = MiscUtils::GetDeviceUniqueIdentifier();
    // The device's identifier serves as the user id where none is stored.
    const std::string user = Preferences::GetText("userId", device);
    UserInfoModel::Instance().simple.userId = user;
    *Session::userId = user;
    *Session::token = Preferences::GetText("tk");
    UserInfoModel::Instance().Remember();
    AudioManager::Instance()->RefreshMute();

    const auto isDone = [](const std::string& who) { return Preferences::GetInt("isFinishQuestionAction" + who) == 1; };
    const int guestType = Preferences::GetInt("guestTypeKey");
    const bool isKnown = isDone(user) || isDone(device) || UserInfoModel::IsDeviceFinishQues;
    // With guestType 2 and a finished mark for the user or the device, home opens; with guestType
    // 5 the questions come in spite of the mark. While the hook is unfilled, home opens in either
    // case.
    if (openFirstQuestions && (guestType < 0 || guestType > 3 || !isKnown))
        openFirstQuestions();
    else
        openMainPage(false);
}

void LoginPage::AskAll()
{
    OutLineGameManager::Instance()->UploadingGameModel();
    LoginNode::onSignedIn();
    NewGuideManager::Instance().SendMessageRequestUserAction();
    for (const protocol::ProtoId question :
        { protocol::REQUEST_USER_INFO_C2S, protocol::REQUEST_SERVER_TIME_C2S, protocol::REQUEST_TRAINING_REMINDER_C2S })
        MessageProcessor::SendHttpMessage(question);
    NetWorkConfigUtils::GetSocketUrl();
}
