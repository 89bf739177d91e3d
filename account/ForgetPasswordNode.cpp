#include "account/ForgetPasswordNode.h"
#include "framework/DisplayTexts.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"

COMPONENT(ForgetPasswordNode, Node)

static const MessageProcessor::Result changed { protocol::REQUEST_RESET_PSWD_C2S,
    [](const protocol::CommonResult_S2C& result) {
        if (!result.success() || *UserInfoModel::setResetPswdType != SetResetPswdType::ForgetPasswordNodeType)
            return;
        UserInfoModel::setResetPswdType = SetResetPswdType::None;
        TipManager::OpenTip(TipType::SimpleTip, "30012000300");
        if (const Ref<ForgetPasswordNode> node = NodeManager::GetNode<ForgetPasswordNode>())
            node->Close(true);
    } };

void ForgetPasswordNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(confirmBtn, [this] { form->Send(SetResetPswdType::ForgetPasswordNodeType); });
    form->phone->onGetCode.Add(this, [this] {
        if (RuntimeTool::IsRightTelNum(form->phone->inputPhone->Text()))
            form->phone->RequestCode();
        else
            TipManager::OpenTip(TipType::SimpleTip, "30012000210");
    });
}

void ForgetPasswordNode::Open()
{
    HOTFIX();
    Node::Open();
    form->phone->inputPhone->Focus();
}
