#include "account/BindWQNode.h"
#include "account/OtherAccounts.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "utils/Preferences.h"

COMPONENT(BindWQNode, Node)

static void Tip(std::string_view text) { TipManager::OpenTip(TipType::SimpleTip, text); }

// Whether it was bound before the answer got lost, the server's record tells.
static void SendBinding(Ref<BindWQNode> node, const protocol::Msg_C2S& msg)
{
    const auto lost = [] {
        Tip("TRY_AGAIN");
        MessageProcessor::SendHttpMessage(protocol::REQUEST_USER_INFO_C2S);
    };
    MessageProcessor::Await(node, msg, nullptr, lost, { .how = Asking::Once });
}

static const MessageProcessor::Result bound { protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S,
    [](const protocol::CommonResult_S2C& result) {
        const Ref<BindWQNode> node = NodeManager::GetNode<BindWQNode>();
        if (!node || !result.success())
            return;
        if (result.params() == "BIND_PHONE")
            node->BindLogicResult();
        else if (result.params() == "BIND_WECHAT" || result.params() == "BIND_QQ")
            node->RequestBindThirdAccountResult();
    } };

// ---- The screen ----

void BindWQNode::Init()
{
    HOTFIX();
    Node::Init();
    BindClick();
    UserInfoModel::Instance().userOtherInfoChange.Add<&BindWQNode::DefaultStatus>(this);
}

void BindWQNode::BindClick()
{
    UIUtils::OnClick(phoneLine.at(0).bind, [this] { OpenPhone(true); });
    UIUtils::OnClick(phoneLine.at(0).bound, [this] {
        const std::string& number = UserInfoModel::Instance().other.phoneNum;
        constexpr size_t whole = 11;
        const std::string masked = number.size() == whole ? number.substr(0, 3) + "****" + number.substr(7) : "****";
        TipManager::OpenTip(
            TipType::ChooseTip, "当前已绑定手机号" + masked + "，要重新绑定吗？", 0, [node = Ref(this)] {
                if (node)
                    node->OpenPhone(true);
            });
    });
    const auto by = [this](protocol::LoginType app) {
        return [node = Ref(this), app](const std::optional<std::string>& info) {
            if (node)
                node->RequestBindThirdAccount(app, info);
        };
    };
    UIUtils::OnClick(weChat.at(0).bind, [by] { ThirdPartySdkManager::WechatLogin(by(protocol::LOGIN_BY_WECHAT)); });
    UIUtils::OnClick(qq.at(0).bind, [by] { ThirdPartySdkManager::QQLogin(by(protocol::LOGIN_BY_QQ)); });
    UIUtils::OnClick(bindBtn->object, [this] { RequestCheckPhoneCode(); });
    phone->onGetCode.Add<&BindWQNode::SendVerCode>(this);
    phone->onChange.Add(this, [this] { bindBtn->SetEnabled(phone->IsFull()); });
}

void BindWQNode::Open()
{
    HOTFIX();
    Node::Open();
    weChat.at(0).line->SetActive(ThirdPartySdkManager::IsWechatInstalled());
    qq.at(0).line->SetActive(ThirdPartySdkManager::IsQQInstalled());
    bindBtn->SetEnabled(false);
    DefaultStatus(UserInfoModel::Instance().other);
}

void BindWQNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    phone->Reset();
    Node::Close(isActiveClose);
}

void BindWQNode::DefaultStatus(const UserOtherInfoModel& account)
{
    const auto show = [](const std::vector<BindLine>& lines, bool isBound) {
        lines.at(0).bind->SetActive(!isBound);
        lines.at(0).bound->SetActive(isBound);
    };
    show(phoneLine, !account.phoneNum.empty());
    show(weChat, account.isFinishBindWechat);
    show(qq, account.isFinishBindQQ);
    if (!phoneBindWin->object->IsActive()) // Who is changing his number goes on.
        SetPhoneType(account.phoneNum.empty() ? PhoneType::NoBind : PhoneType::ReBindPhone);
}

void BindWQNode::SetPhoneType(PhoneType type)
{
    phoneType = type;
    constexpr const char* hints[] = { "", "30012000580", "30000600580" };
    const char* hint = hints[int(type)];
    phoneHint->SetText(*hint ? MultilingualManager::GetTextDescribeFromId(hint) : "");
}

void BindWQNode::OpenPhone(bool isOpen)
{
    phone->Reset();
    phoneBindWin->object->SetActive(isOpen);
    DefaultStatus(UserInfoModel::Instance().other);
}

// ---- A phone ----

void BindWQNode::SendVerCode()
{
    HOTFIX();
    constexpr size_t whole = 11;
    const std::string& number = phone->inputPhone->Text();
    if (number.size() != whole)
        return Tip("30012000210");
    if (phoneType != PhoneType::ReBindPhone)
        return RequestPhoneRegisteredStatusC2S();
    if (number == UserInfoModel::Instance().other.phoneNum)
        phone->RequestCode();
    else
        Tip("30012000580");
}

void BindWQNode::RequestPhoneRegisteredStatusC2S()
{
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_PHONE_REGISTERED_STATUS_C2S);
    msg.mutable_requestphoneregisteredstatus()->set_phone(phone->inputPhone->Text());
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) {
        if (!answer.requestphoneregisteredstatus().finishregistered())
            phone->RequestCode();
        else if (UserInfoModel::Instance().other.isGuest)
            loginChooseTipPanl->SetActive(true);
        else
            Tip("30012000530");
    });
}

void BindWQNode::RequestCheckPhoneCode()
{
    HOTFIX();
    UserInfoModel::chackPhoneCodeType = ChackPhoneCodeType::BindPhoneChack;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_CHECK_PHONE_CODE_C2S);
    msg.mutable_requestcheckphonecode()->set_phone(phone->inputPhone->Text());
    msg.mutable_requestcheckphonecode()->set_code(phone->inputCode->Text());
    MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) {
        if (!answer.commonresult().success())
            return;
        UserInfoModel::chackPhoneCodeType = ChackPhoneCodeType::None;
        if (phoneType != PhoneType::ReBindPhone)
            return RequestBindPhone();
        phone->Reset();
        SetPhoneType(PhoneType::NewBindPhone);
    });
}

void BindWQNode::RequestBindPhone()
{
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S);
    protocol::RequestBindThirdAccount_C2S& bind = *msg.mutable_requestbindthirdaccount();
    bind.set_bindtype(protocol::BIND_PHONE);
    bind.set_phone(phone->inputPhone->Text());
    bind.set_code(phone->inputCode->Text());
    SendBinding(this, msg);
}

void BindWQNode::BindLogicResult()
{
    HOTFIX();
    Tip(phoneType == PhoneType::NoBind ? "30012000540" : "30012000550");
    Preferences::SetInt("guestTypeKey", 2);
    UserInfoModel::IsLogonByPhone = true;
    OpenPhone(false); // The new number comes with the user's record.
}

// ---- Other apps ----

void BindWQNode::RequestBindThirdAccount(protocol::LoginType app, const std::optional<std::string>& info)
{
    const std::optional<protocol::RequestLogin_C2S> person = LoginOf(app, info);
    if (!person)
        return Tip("30012000220");
    UserInfoModel::chackPhoneCodeType = ChackPhoneCodeType::BindWQChack;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S);
    protocol::RequestBindThirdAccount_C2S& bind = *msg.mutable_requestbindthirdaccount();
    bind.set_bindtype(app == protocol::LOGIN_BY_WECHAT ? protocol::BIND_WECHAT : protocol::BIND_QQ);
    bind.set_openid(person->openid());
    if (!person->unionid().empty())
        bind.set_unionid(person->unionid());
    SendBinding(this, msg);
}

void BindWQNode::RequestBindThirdAccountResult()
{
    HOTFIX();
    Tip("30012000540");
    Close(true);
}
