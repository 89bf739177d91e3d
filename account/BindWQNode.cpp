#include "account/BindWQNode.h"
#include "account/OtherAccounts.h"
#include "framework/EternalAppObject.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"

COMPONENT(BindWQNode, Node)

static void Tip(std::string_view text) { TipManager::OpenTip(TipType::SimpleTip, text); }

static const MessageProcessor::Result bound { protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S,
    [](const protocol::CommonResult_S2C& result) {
        const Ref<BindWQNode> node = NodeManager::GetNode<BindWQNode>();
        if (!node || !result.success())
            return;
        if (*UserInfoModel::chackPhoneCodeType == ChackPhoneCodeType::BindPhoneChack)
            node->BindLogicResult();
        else if (*UserInfoModel::chackPhoneCodeType == ChackPhoneCodeType::BindWQChack)
            node->RequestBindThirdAccountResult();
    } };

static const MessageProcessor::Result codeRight { protocol::REQUEST_CHECK_PHONE_CODE_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (!result.success())
            return;
        const Ref<BindWQNode> node = NodeManager::GetNode<BindWQNode>();
        const auto asked = std::exchange(*UserInfoModel::chackPhoneCodeType, ChackPhoneCodeType::None);
        if (node && asked == ChackPhoneCodeType::BindWQChack)
            node->ObjShowStatus(true);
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
    HOTFIX();
    UIUtils::OnClick(phoneLine.at(0).bind, [this] { OpenPhone(true); });
    UIUtils::OnClick(phoneLine.at(0).bound, [this] {
        const std::string question = "当前已绑定手机号" + PhoneBinding::Bound() + "，要重新绑定吗？";
        TipManager::OpenTip(TipType::ChooseTip, question, 0, [node = Ref(this)] {
            if (node)
                node->OpenPhone(true);
        });
    });
    const auto by = [this](protocol::BindAccountType app) {
        return [node = Ref(this), app](const std::optional<std::string>& info) {
            if (node)
                RequestBindThirdAccount(app, info);
        };
    };
    UIUtils::OnClick(weChat.at(0).bind, [by] { ThirdPartySdkManager::WechatLogin(by(protocol::BIND_WECHAT)); });
    UIUtils::OnClick(qq.at(0).bind, [by] { ThirdPartySdkManager::QQLogin(by(protocol::BIND_QQ)); });
    binding->onNewNumber.Add<&BindWQNode::ShowHint>(this);
    binding->onKnown.Add(this, [this] { loginChooseTipPanl->SetActive(true); });
}

void BindWQNode::Open()
{
    HOTFIX();
    Node::Open();
    weChat.at(0).line->SetActive(ThirdPartySdkManager::IsWechatInstalled());
    qq.at(0).line->SetActive(ThirdPartySdkManager::IsQQInstalled());
    DefaultStatus(UserInfoModel::Instance().other);
}

void BindWQNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    binding->phone->Reset();
    Node::Close(isActiveClose);
}

void BindWQNode::DefaultStatus(const UserOtherInfoModel& account)
{
    HOTFIX(account);
    const auto show = [](const std::vector<BindLine>& lines, bool isBound) {
        lines.at(0).bind->SetActive(!isBound);
        lines.at(0).bound->SetActive(isBound);
    };
    show(phoneLine, !account.phoneNum.empty());
    show(weChat, account.isFinishBindWechat);
    show(qq, account.isFinishBindQQ);
    if (!phoneBindWin->object->IsActive())
        OpenPhone(false);
}

void BindWQNode::OpenPhone(bool isOpen)
{
    const bool isBound = !UserInfoModel::Instance().other.phoneNum.empty();
    binding->Begin(isBound ? PhoneType::ReBindPhone : PhoneType::NoBind);
    phoneBindWin->object->SetActive(isOpen);
    ShowHint();
}

void BindWQNode::ShowHint()
{
    constexpr const char* hints[] = { "", "30012000580", "30000600580" };
    const char* hint = hints[int(binding->Type())];
    phoneHint->SetText(*hint ? MultilingualManager::GetTextDescribeFromId(hint) : "");
}

void BindWQNode::ObjShowStatus(bool isShown)
{
    HOTFIX(isShown);
    directBindObj->SetActive(isShown);
}

void BindWQNode::BindLogicResult()
{
    HOTFIX();
    binding->BindLogicResult();
    OpenPhone(false); // The new number comes with the user's record.
}

// ---- Other apps ----

void BindWQNode::RequestBindThirdAccount(protocol::BindAccountType app, const std::optional<std::string>& info)
{
    HOTFIX_STATIC(app, info);
    const std::optional<protocol::RequestLogin_C2S> person =
        LoginOf(app == protocol::BIND_QQ ? protocol::LOGIN_BY_QQ : protocol::LOGIN_BY_WECHAT, info);
    if (!person)
        return Tip("30012000220");
    UserInfoModel::chackPhoneCodeType = ChackPhoneCodeType::BindWQChack;
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S);
    protocol::RequestBindThirdAccount_C2S& bind = *msg.mutable_requestbindthirdaccount();
    bind.set_bindtype(app);
    bind.set_openid(person->openid());
    if (!person->unionid().empty())
        bind.set_unionid(person->unionid());
    const Ref<Node> node = NodeManager::GetNode<BindWQNode>();
    SendBinding(node ? Ref<Thing>(node) : Ref<Thing>(EternalAppObject::Instance), msg); // Modules need no screen.
}

void BindWQNode::RequestBindThirdAccountResult()
{
    HOTFIX();
    Tip("30012000540");
    Close(true);
}
