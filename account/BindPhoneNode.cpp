#include "account/BindPhoneNode.h"
#include "account/UserInfoModel.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include <fmt/format.h>

COMPONENT(BindPhoneNode, Node)

static const MessageProcessor::Result bound { protocol::REQUEST_BIND_THIRD_ACCOUNT_C2S,
    [](const protocol::CommonResult_S2C& result) {
        const Ref<BindPhoneNode> node = NodeManager::GetNode<BindPhoneNode>();
        if (node && result.success() && *UserInfoModel::chackPhoneCodeType == ChackPhoneCodeType::BindPhoneChack)
            node->BindLogicResult();
    } };

static std::string Words(std::string_view text) { return MultilingualManager::GetTextDescribeFromId(text); }

void BindPhoneNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(
        btnReBind, [this] { Ask(PhoneType::ReBindPhone, "更换绑定的号码，需要验证原手机号", "原手机号", "确定"); });
    binding->onNewNumber.Add(
        this, [this] { Ask(PhoneType::NewBindPhone, "30000600580", "30000600590", "30001000000"); });
    binding->onKnown.Add(this, [this] { loginChooseTipPanl->SetActive(true); });
}

void BindPhoneNode::Open()
{
    HOTFIX();
    Node::Open();
    Ask(PhoneType::NoBind, "", "手机号", "确定绑定");
    const bool isBound = !UserInfoModel::Instance().other.phoneNum.empty();
    unBindTextMark->SetActive(!isBound);
    inputConten->SetActive(!isBound);
    btnReBind->SetActive(isBound);
    bindTextMark->object->SetActive(isBound);
    bindTextMark->SetText(fmt::format(fmt::runtime(Words("当前已绑定手机号：{0}")), PhoneBinding::Bound()));
}

void BindPhoneNode::Ask(PhoneType type, std::string_view mark, std::string_view title, std::string_view button)
{
    binding->Begin(type);
    inputConten->SetActive(true);
    btnReBind->SetActive(false);
    bindTextMark->SetText(Words(mark));
    inputPhoneTitle->SetText(Words(title));
    btnBindText->SetText(Words(button));
}

void BindPhoneNode::ReBind()
{
    HOTFIX();
    binding->Begin(binding->Type());
}

void BindPhoneNode::BindLogicResult()
{
    HOTFIX();
    binding->BindLogicResult();
    Close(true);
}
