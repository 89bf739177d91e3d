/*
 * Sets the password of the signed-in account with a code sent to its bound phone, and then signs
 * out. The form sends the request under this screen's own mark. The result reaches a static
 * handler, not the node, so success is told even when the node is gone; only if it is still there
 * does the sign-out follow.
 */
#include "account/SetResetPasswordNode.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"

COMPONENT(SetResetPasswordNode, Node)

static const MessageProcessor::Result changed { protocol::REQUEST_RESET_PSWD_C2S,
    [](const protocol::CommonResult_S2C& result) {
        // The same request can be sent under another mark, so a result without this one is left
        // alone. The mark is removed after a success, which lets it count once.
        if (!result.success() || *UserInfoModel::setResetPswdType != SetResetPswdType::SetResetPswdNodeType)
            return;
        UserInfoModel::setResetPswdType = SetResetPswdType::None;
        TipManager::OpenTip(
            TipType::SimpleTip, UserInfoModel::Instance().other.isFinishSetPswd ? "30012000300" : "30012000590");
        if (const Ref<SetResetPasswordNode> node = NodeManager::GetNode<SetResetPasswordNode>())
            node->RequestResetPswdResult();
    } };

void SetResetPasswordNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(yesBtn, [this] { form->Send(SetResetPswdType::SetResetPswdNodeType); });
    JudgeIsBindPhone();
    form->phone->onGetCode.Add(this, [this] {
        const std::string& bound = UserInfoModel::Instance().other.phoneNum;
        // Without a bound number an empty field would equal the empty phoneNum, so that case is
        // ruled out first.
        if (!bound.empty() && form->phone->inputPhone->Text() == bound)
            form->phone->RequestCode();
        else
            TipManager::OpenTip(TipType::SimpleTip, "30012000210");
    });
    UserInfoModel& user = UserInfoModel::Instance();
    user.userOtherInfoChange.Add<&SetResetPasswordNode::Refresh>(this);
    // The event tells only of later changes; the first titles need this call.
    Refresh(user.other);
}

void SetResetPasswordNode::JudgeIsBindPhone()
{
    HOTFIX();
    const std::string& number = UserInfoModel::Instance().other.phoneNum;
    // The form sends what stands in its field, so the bound number has to be put there too.
    form->phone->inputPhone->SetText(number);
    bound->SetActive(!number.empty());
    // The object has just been hidden if there is no number, and its label must be found even
    // then.
    bound->FindBelow<Label>(Object::WithHidden)->SetText(number);
}

void SetResetPasswordNode::Refresh(const UserOtherInfoModel& account)
{
    HOTFIX(account);
    const bool isOther = account.isFinishSetPswd;
    title->SetText(MultilingualManager::GetTextDescribeFromId(isOther ? "30000600510" : "30000600350"));
    form->pswdTitle->SetText(MultilingualManager::GetTextDescribeFromId(isOther ? "30000600570" : "30000600470"));
}

void SetResetPasswordNode::RequestResetPswdResult()
{
    HOTFIX();
    constexpr float reading = 2;
    // Leaves two seconds to read the tip before the sign-out.
    AfterReal(reading, [] { RuntimeTool::ExitLogin(); });
}
