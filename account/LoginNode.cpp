#include "account/LoginNode.h"
#include "account/LoginByPassPanl.h"
#include "account/LoginPage.h"
#include "account/NewGuideManager.h"
#include "account/OtherAccounts.h"
#include "account/UserInfoModel.h"
#include "framework/AudioManager.h"
#include "framework/DeviceReport.h"
#include "framework/DisplayTexts.h"
#include "framework/Invitation.h"
#include "framework/Native.h"
#include "framework/NodeManager.h"
#include "framework/OutLineGameManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/SocketClient.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "utils/Dates.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <fmt/format.h>

COMPONENT(LoginNode, Node)

constexpr std::string_view carrier = "carrier.OneClickLogin"; // the phone's own side of it

// ---- The screen ----

void LoginNode::Init()
{
    HOTFIX();
    Node::Init();
    BtnClick();
    MessageProcessor::Hear<&LoginNode::RequestLoginS2C>(this, protocol::REQUEST_LOGIN_S2C);
    MessageProcessor::Hear(
        this, protocol::REQUEST_USER_ACTION_S2C, [this](const protocol::Msg_S2C& answer, const auto&) {
            if (!IsClosing())
                RequestUserAction(answer);
        });
    MessageProcessor::Hear(this, protocol::REQUEST_PHONE_REGISTERED_STATUS_S2C,
        [this](const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question) {
            if (infoContent->IsActive() && !loginByPassPanl->object->IsActive()
                && question.requestphoneregisteredstatus().phone() == phone->inputPhone->Text())
                CheckNewPhoneIsRegistLogic(answer.requestphoneregisteredstatus().finishregistered());
        });
}

void LoginNode::BtnClick()
{
    HOTFIX();
    UIUtils::OnClick(LoginBtn->object, [this] { LoginClick(); });
    for (const Ref<Object>& button : { btnVisitorLogin, btnOtherChild })
        UIUtils::OnClick(button, [this] { GuestClick(); });
    UIUtils::OnClick(btnOneClick, [this] { ToLogin(Way::OneClick); });
    UIUtils::OnClick(btnPhoneLogin, [this] { PhoneLoginBtnClick(); });
    UIUtils::OnClick(btnVisitorLogin2, [this] { ShowPhoneForm(false); });
    UIUtils::OnClick(loginByPasswordBtn, [this] {
        if (HasAgreed())
            loginByPassPanl->object->SetActive(true);
    });
    for (int i = 0; i < std::ssize(togs); ++i)
        togs[i]->onChange.Add(this, [this, i](bool isOn) { ToggleClick(i, isOn); });
    Native::Listen("LoginNode", "OneClickLogin", [node = Ref(this)](const std::string& token) {
        if (node)
            node->OneClickLogin(token);
    });

    const auto agreementOn = [](Ref<Object> link, const char* title, const char* content) {
        UIUtils::OnClick(link, [title, content] { showAgreement(title, content); });
    };
    agreementOn(btnAgreement, "30012000180", "30013000230");
    agreementOn(btnPrivacy, "30012000160", "30013000240");
    agreementOn(btnPrivacyChild, "CHILD_POLIYY_30012000160", "30013000240");

    toggle->onChange.Add(this, [](bool isOn) { Preferences::SetInt("LoginIn", isOn); });
    phone->onChange.Add<&LoginNode::JudgeLoginBtnStatus>(this);
    phone->onGetCode.Add<&LoginNode::SendVerCodeClick>(this);
    phone->inputCode->onSubmit.Add(this, [this] {
        if (LoginBtn->IsEnabled())
            LoginClick();
    });
}

void LoginNode::Open()
{
    HOTFIX();
    Node::Open();
    toggle->Set(Preferences::GetInt("LoginIn") == 1);
    RefreshThirdLoginPnl();
    if (const std::string number = Preferences::GetText(UserInfoModel::accountKey); !number.empty()) {
        ShowPhoneForm(true);
        btnOtherChild->SetActive(true);
        phone->inputPhone->SetText(number);
        Invitation::Invite(LoginBtn->object, "80000800SignIphone");
    }
    JudgeLoginBtnStatus();
}

void LoginNode::ClearAudio() { HOTFIX(); }

// A child that taps what it can would leave its stars behind, and begin anew as a guest.
void LoginNode::GuestClick()
{
    if (IsWayBack())
        VisitorLogin();
    else if (!Preferences::Has(UserInfoModel::accountKey))
        ToLogin(Way::Guest);
    else if (HasAgreed())
        askParents([node = Ref(this)] {
            if (node)
                node->ToLogin(Way::Guest);
        });
}

void LoginNode::ContentHideStatus(bool isShown)
{
    HOTFIX(isShown);
    ContentHide->SetActive(isShown);
}

void LoginNode::PhoneLoginBtnClick()
{
    HOTFIX();
    ToLogin(Way::Phone);
}

void LoginNode::ShowPhoneForm(bool isShown)
{
    HOTFIX(isShown);
    btns->SetActive(!isShown);
    infoContent->SetActive(isShown);
    btnVisitorLogin2->SetActive(isShown);
}

void LoginNode::JudgeLoginBtnStatus()
{
    HOTFIX();
    LoginBtn->SetEnabled(phone->IsFull());
}

void LoginNode::PhysicClose()
{
    HOTFIX();
    if (loginByPassPanl->object->IsActive())
        return loginByPassPanl->Close();
    if (infoContent->IsActive())
        return ShowPhoneForm(false);
    if (isQuit)
        return EternalAppObject::Instance->Quit();
    isQuit = true;
    TipManager::OpenTip(TipType::SimpleTip, "再按一次退出", 3);
    AfterReal(3, [this] { isQuit = false; });
}

bool LoginNode::HasAgreed()
{
    if (toggle->IsSet())
        return true;
    TipManager::OpenTip(TipType::SimpleTip, "请先勾选并同意《用户协议》和  《隐私声明》");
    DoShake();
    return false;
}

void LoginNode::DoShake()
{
    HOTFIX();
    const Vec2 home = agreement->At(), side { 14, 0 };
    Tween::FinishAll(*agreement);
    Sequence(MoveTo(agreement, home + side, 0.08f), MoveTo(agreement, home - side, 0.12f),
        MoveTo(agreement, home + side, 0.12f), MoveTo(agreement, home, 0.08f));
}

// ---- Requests ----

void LoginNode::Send(protocol::RequestLogin_C2S& login)
{
    HOTFIX(login);
    if (login.logintype() != protocol::LOGIN_BY_HUAWEI)
        login.set_machinecode(MiscUtils::GetDeviceUniqueIdentifier());
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_LOGIN_C2S);
    *msg.mutable_requestlogin() = login;
    const auto answered = [this](const protocol::Msg_S2C& answer) { RequestLoginS2C(answer); };
    if (!ContentHide->IsActive()) // Nobody was asked how to come in, so nobody needs to be when the answer is lost.
        return MessageProcessor::Await(this, msg, answered, [this] { GoOnWithout(); }, { .how = Asking::Quietly });
    MessageProcessor::Await(this, msg, answered, [this] {
        TipManager::OpenTip(TipType::SimpleTip, MiscUtils::IsNetworkConnecting() ? "30012000200" : "30012000490");
        LoginFail();
    });
}

void LoginNode::ToLogin(Way way)
{
    HOTFIX(way);
    if (!HasAgreed())
        return;
    if (logining)
        return TipManager::OpenTip(TipType::SimpleTip, "30012000430");
    if (way == Way::Guest)
        VisitorLogin();
    else if (way == Way::Phone)
        ShowPhoneForm(true);
    else
        AskOther(way);
}

bool LoginNode::IsWayBack() const { return btnVisitorLoginText->Text() == "返回"; }

void LoginNode::VisitorLogin()
{
    HOTFIX();
    if (IsWayBack())
        return Close(true);
    logining = true;
    protocol::RequestLogin_C2S login;
    login.set_logintype(protocol::LOGIN_BY_GUEST);
    Send(login);
}

void LoginNode::TryTokenLogin()
{
    HOTFIX();
    const std::string token = Preferences::GetText("tk");
    if (token.empty())
        ContentHideStatus(true);
    else
        TokenLogin(token);
}

void LoginNode::TokenLogin(std::string_view token)
{
    HOTFIX(token);
    ContentHideStatus(false);
    protocol::RequestLogin_C2S login;
    login.set_logintype(protocol::LOGIN_BY_TOKEN);
    login.set_token(std::string(token));
    Send(login);
}

void LoginNode::LoginClick()
{
    HOTFIX();
    if (!HasAgreed())
        return;
    if (!RuntimeTool::IsRightTelNum(phone->inputPhone->Text()))
        return TipManager::OpenTip(TipType::SimpleTip, "30012000210");
    if (phone->inputCode->Text().empty())
        return TipManager::OpenTip(TipType::SimpleTip, "30012000280");
    CodeFastLogin();
}

void LoginNode::CodeFastLogin()
{
    HOTFIX();
    LoginBtn->SetEnabled(false);
    protocol::RequestLogin_C2S login;
    login.set_logintype(protocol::LOGIN_BY_PHONE_CODE);
    login.set_phonenum(phone->inputPhone->Text());
    login.set_code(phone->inputCode->Text());
    Send(login);
}

void LoginNode::SendVerCodeClick()
{
    HOTFIX();
    if (!RuntimeTool::IsRightTelNum(phone->inputPhone->Text()))
        return TipManager::OpenTip(TipType::SimpleTip, "30012000210");
    RequestPhoneRegisteredStatusC2S();
}

// The server's word whether the number is known changes nothing here; it only has to be asked.
void LoginNode::RequestPhoneRegisteredStatusC2S()
{
    HOTFIX();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PHONE_REGISTERED_STATUS_C2S);
    msg.mutable_requestphoneregisteredstatus()->set_phone(phone->inputPhone->Text());
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) {
        CheckNewPhoneIsRegistLogic(answer.requestphoneregisteredstatus().finishregistered());
    });
}

void LoginNode::CheckNewPhoneIsRegistLogic(bool isRegistered)
{
    HOTFIX(isRegistered);
    CutDownAndRequestPhoneCode();
}

void LoginNode::CutDownAndRequestPhoneCode(int kind)
{
    HOTFIX(kind);
    phone->RequestCode();
}

// ---- Through other apps ----

bool LoginNode::IsOffered(Way way) const
{
    switch (way) {
    case Way::WeChat:
        return ThirdPartySdkManager::IsWechatInstalled();
    case Way::QQ:
        return ThirdPartySdkManager::IsQQInstalled();
    case Way::Apple:
        return ThirdPartySdkManager::HasApple();
    case Way::HuaWei:
        return RuntimeTool::IsHuaWeiChannel();
    case Way::OneClick:
        return Native::CallBool(carrier, "HasOneClick");
    default:
        return false; // It has a large button.
    }
}

void LoginNode::RefreshThirdLoginPnl()
{
    HOTFIX();
    for (int i = 0; i < std::ssize(togs); ++i)
        togs[i]->object->SetActive(IsOffered(toggled[i]));
    btnOneClick->SetActive(IsOffered(Way::OneClick));
}

void LoginNode::ToggleClick(int index, bool isOn)
{
    HOTFIX(index, isOn);
    const Ref<Toggle> chosen = togs.at(size_t(index));
    if (!isOn)
        return chosen->Set(false);
    constexpr float seen = 0.3f;
    maskBlock->SetActive(true);
    After(seen, [this, chosen, way = toggled[index]] {
        maskBlock->SetActive(false);
        chosen->Set(false);
        if ((way != Way::WeChat && way != Way::QQ) || IsOffered(way))
            ToLogin(way);
        else // It is gone by now.
            TipManager::OpenTip(TipType::AlertTip, way == Way::WeChat ? "您还没安装微信哦" : "您还没安装QQ哦");
    });
}

// The answer may take as long as the person likes, or never come: meanwhile all ways stay open.
void LoginNode::AskOther(Way way)
{
    const Ref<LoginNode> node = this;
    const auto by = [node](void (LoginNode::*login)(const std::string& person)) {
        return [node, login](const std::optional<std::string>& info) {
            if (node)
                ((*node).*login)(info.value_or(""));
        };
    };
    if (way == Way::WeChat)
        ThirdPartySdkManager::WechatLogin(by(&LoginNode::WechatLogin));
    if (way == Way::QQ)
        ThirdPartySdkManager::QQLogin(by(&LoginNode::QQLogin));
    if (way == Way::Apple)
        OnAppleLogin();
    if (way == Way::OneClick) // It answers OneClickLogin.
        Native::Call(carrier, "Login");
    if (way == Way::HuaWei)
        ThirdPartySdkManager::LoginWithHUAWEI([node](const HUAWEI::UserInfo& info) {
            if (node)
                node->HUAWEILogin(info);
        });
}

void LoginNode::WechatLogin(const std::string& person)
{
    HOTFIX(person);
    OtherLogin(LoginOf(protocol::LOGIN_BY_WECHAT, person));
}

void LoginNode::QQLogin(const std::string& person)
{
    HOTFIX(person);
    OtherLogin(LoginOf(protocol::LOGIN_BY_QQ, person));
}

void LoginNode::OnAppleLogin()
{
    HOTFIX();
    ThirdPartySdkManager::LoginWithApple([node = Ref(this)](const ThirdPartySdkManager::AppleAnswer& answer) {
        if (node)
            node->AppleLogin(answer);
    });
}

// Whether the server knows the account changes nothing here; it only has to be asked.
void LoginNode::OtherLogin(const std::optional<protocol::RequestLogin_C2S>& login)
{
    if (!login)
        return TipManager::OpenTip(TipType::SimpleTip, "30012000200");
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_CHECK_REGISTERED_C2S);
    msg.mutable_requestcheckregistered()->set_openid(login->openid());
    MessageProcessor::Await(this, msg, [this, login = *login](const protocol::Msg_S2C&) mutable {
        if (login.logintype() == protocol::LOGIN_BY_QQ)
            login.clear_unionid();
        Send(login);
    });
}

void LoginNode::AppleLogin(const ThirdPartySdkManager::AppleAnswer& answer)
{
    HOTFIX(answer);
    constexpr int unknown = 1000, failed = 1004;
    constexpr const char* texts[] = { "您的登录行为被终止了,请重新发起登录", "您取消了登录,请重新登录AppleID进行体验",
        "AppleID返回值无效，无法验证，请重新登录", "请求未得到处理，请重新登录", "授权失败，请重新登录" };
    if (!answer.error) {
        protocol::RequestLogin_C2S login;
        login.set_logintype(protocol::LOGIN_BY_APPLE_ID);
        login.set_openid(answer.userId);
        return OtherLogin(login);
    }
    if (answer.error < unknown || answer.error > failed)
        return;
    const bool isOffline = answer.error == unknown && !MiscUtils::IsNetworkConnecting();
    TipManager::OpenTip(
        TipType::ChooseTip,
        isOffline ? "网络开小差啦~ 请检查您的手机网络状态，重新发起登录" : texts[answer.error - unknown], 0,
        [node = Ref(this)] {
            if (node)
                node->AskOther(Way::Apple);
        },
        [isLast = answer.error == failed] {
            if (isLast)
                EternalAppObject::Instance->Quit();
        });
}

void LoginNode::HUAWEILogin(const HUAWEI::UserInfo& info)
{
    HOTFIX(info);
    protocol::RequestLogin_C2S login;
    login.set_logintype(protocol::LOGIN_BY_HUAWEI);
    login.set_openid(info.openId);
    login.set_unionid(info.unionId);
    login.set_nickname(info.nickName);
    login.set_avatar(info.avatar);
    login.set_sex(info.sex == "1" ? protocol::SEX_FEMALE : protocol::SEX_MALE);
    Send(login);
}

void LoginNode::OneClickLogin(const std::string& token)
{
    HOTFIX(token);
    if (token.empty())
        return TipManager::OpenTip(TipType::AlertTip, "请尝试其他登录方式");
    protocol::RequestLogin_C2S login;
    login.set_logintype(protocol::LOGIN_BY_ONE_CLICK);
    login.set_tokencode(token);
    Send(login);
}

// ---- Answers ----

static const MessageProcessor::Result refused { protocol::REQUEST_LOGIN_C2S,
    [](const protocol::CommonResult_S2C& result) {
        const Ref<LoginNode> node = NodeManager::GetNode<LoginNode>();
        if (node && !result.success())
            node->LoginFail();
    } };

void LoginNode::LoginFail()
{
    HOTFIX();
    logining = false;
    ContentHideStatus(true);
    JudgeLoginBtnStatus();
    loginByPassPanl->JudgeLoginBtnStatus();
}

void LoginNode::RequestLoginS2C(const protocol::Msg_S2C& msg)
{
    HOTFIX(msg);
    const protocol::RequestLogin_S2C& answer = msg.requestlogin();
    logining = false;
    SocketClient::Connect(answer.sockethost());
    UserInfoModel& user = UserInfoModel::Instance();
    *Session::token = answer.token();
    user.simple.loginType = answer.logintype();
    user.simple.springBox = answer.springbox();
    user.HearProfile(answer.simpleinfo());
    user.RefreshUserOtherInfoData(answer.otherinfo());
    if (answer.springbox())
        Preferences::SetText(UserInfoModel::ValueGuidanceKey(), "");
    user.simple.IsNewUser = answer.isnewuser();
    LoginSuccess();
    GetLocation();
    LoginSuccRecordStatus();

    const auto about = [](protocol::ActionType type) {
        protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_USER_ACTION_C2S);
        msg.mutable_requestuseraction()->add_actions()->set_type(type);
        return msg;
    };
    const bool isKnown = Preferences::GetInt("isFinishQuestionAction" + *Session::userId) == 1;
    if (isKnown)
        MessageProcessor::SendHttpMessage(about(protocol::ACTION_LOGIN_GUIDE_EVALUATION));
    else // Without an answer the child comes in all the same, and is asked another time.
        MessageProcessor::Await(
            this, about(protocol::ACTION_LOGIN_GUIDE_EVALUATION),
            [this](const protocol::Msg_S2C& answer) { RequestUserAction(answer); }, [this] { GoOnWithout(); });
    MessageProcessor::SendHttpMessage(protocol::REQUEST_SERVER_TIME_C2S);
    RuntimeTool::RecordTrack("登录");
    MessageProcessor::SendHttpMessage(about(protocol::ACTION_SETTING_SOUND));
    if (isKnown) {
        RememberQuestions();
        GoHome();
    }
}

// A new account with stars on this device: its server had them, and has begun anew.
static void TellStarsAnew()
{
    const Ref<OutLineGameManager> manager = OutLineGameManager::Instance();
    manager->ConfirmModel();
    for (OutLineGameManager::Model& model : manager->outLineGameModels)
        model.isNeedRequest |= model.historyMaxLevel > 0;
    manager->Save();
}

void LoginNode::LoginSuccess()
{
    HOTFIX();
    UserInfoModel::logining = true;
    Preferences::Delete(UserInfoModel::endingKey);
    SaveLoginData(*Session::token, *Session::userId);
    if (UserInfoModel::Instance().simple.IsNewUser)
        TellStarsAnew();
    OutLineGameManager::Instance()->UploadingGameModel();
    onSignedIn();
    NewGuideManager::Instance().SendMessageRequestUserAction();
    MessageProcessor::SendHttpMessage(protocol::REQUEST_TRAINING_REMINDER_C2S);
    AudioManager::Instance()->RefreshMute();
}

void LoginNode::SaveLoginData(const std::string& token, const std::string& userId)
{
    HOTFIX(token, userId);
    Preferences::SetText("tk", token);
    Preferences::SetText("tkt", TextOf(Now()));
    Preferences::SetText("userId", userId);
}

// It may take a while; by then the child plays.
void LoginNode::GetLocation()
{
    HOTFIX();
    MiscUtils::GetLocation(EternalAppObject::Instance, ReportUserInfo);
}

void LoginNode::ReportUserInfo(const std::optional<MiscUtils::Location>& location)
{
    HOTFIX_STATIC(location);
    if (!UserInfoModel::logining)
        return;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_USER_INFO_C2S);
    FillDeviceReport(*msg.mutable_reportuserinfo(), location);
    MessageProcessor::SendHttpMessage(msg);
}

// How the user came in decides how he comes in the next time.
void LoginNode::LoginSuccRecordStatus()
{
    HOTFIX();
    const UserInfoModel& user = UserInfoModel::Instance();
    const protocol::LoginType type = user.simple.loginType;
    Preferences::Delete("GameListPanlPosition");
    if (user.other.isGuest) {
        Preferences::SetInt("guestTypeKey", 1);
        Preferences::SetText(UserInfoModel::guestKey, *Session::userId);
    }
    if (user.other.isFinishBindPhone)
        Preferences::SetInt("guestTypeKey", 2);
    const bool isByOther = (type >= protocol::LOGIN_BY_WECHAT && type <= protocol::LOGIN_BY_HARMONY)
        || (type == protocol::LOGIN_BY_TOKEN && UserInfoModel::IsLogonByWQ);
    if (isByOther)
        Preferences::SetInt("guestTypeKey", 3);
    UserInfoModel::IsLogonByWQ = isByOther;
    UserInfoModel::IsLogonByPhone = user.other.isFinishBindPhone;
    if (*LoginPage::isOldNumLogin)
        Preferences::SetInt("OtherAccountLogin", 1);
}

void LoginNode::RequestUserAction(const protocol::Msg_S2C& msg)
{
    HOTFIX(msg);
    const auto& all = msg.requestuseraction().actions();
    const auto status = std::ranges::find_if(all, [](const protocol::ActionStatus& status) {
        return status.action().type() == protocol::ACTION_LOGIN_GUIDE_EVALUATION;
    });
    if (status == all.end())
        return;
    const std::string key = "isFinishQuestionAction", user = key + *Session::userId,
                      device = key + MiscUtils::GetDeviceUniqueIdentifier();
    const std::string channel = LoginPage::Channel();
    const bool isAsked = !status->finish() && Preferences::GetInt(user) != 1 && Preferences::GetInt(device) != 1
        && channel.find("dy") == channel.npos && channel.find("douyin") == channel.npos;
    if (!isAsked)
        RememberQuestions();
    if (!isAsked || !LoginPage::openFirstQuestions)
        return GoHome();
    LoginPage::openFirstQuestions();
    Close(true);
}

void LoginNode::RememberQuestions()
{
    Preferences::SetInt("isFinishQuestionAction" + *Session::userId, 1);
    Preferences::Delete("isFinishQuestionAction" + MiscUtils::GetDeviceUniqueIdentifier());
    if (UserInfoModel::Instance().simple.loginType == protocol::LOGIN_BY_GUEST)
        UserInfoModel::IsDeviceFinishQues = true;
}

void LoginNode::GoOnWithout()
{
    LoginPage::GoOnOffline();
    Close(true);
}

void LoginNode::GoHome()
{
    LoginPage::openMainPage(true);
    Close(true);
}
