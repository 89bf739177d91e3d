#include "pages/about/PartnerRecruitmentNode.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "stage/Keyboard.h"
#include "stage/Random.h"

COMPONENT(PartnerRecruitmentNode, Node)
COMPONENT(AddWechatPanel, SecondaryWindow)

void PartnerRecruitmentNode::Init()
{
    HOTFIX();
    Node::Init();
    button->SetActive(!AddWechatPanel::GetWeChatID().empty());
    UIUtils::OnClick(button, [this] { addWechatPanel->SetActive(true); });
}

void PartnerRecruitmentNode::Open()
{
    HOTFIX();
    Node::Open();
    constexpr float soonest = 0.5f, latest = 1.5f;
    for (const Ref<CommonAnimationNew>& animation : cas) {
        animation->scaleAnimationList.all.front()->delayTime = Random::Between(soonest, latest);
        animation->PlayScale(-1);
    }
}

void PartnerRecruitmentNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

const std::string& AddWechatPanel::GetWeChatID() { return ThirdPartySdkManager::ids.serviceWechat; }

void AddWechatPanel::Started()
{
    HOTFIX();
    SecondaryWindow::Started();
    text->SetText(GetWeChatID());
    UIUtils::OnClick(button, [this] { OnButtonClick(); });
}

void AddWechatPanel::OnButtonClick()
{
    HOTFIX();
    ThirdPartySdkManager::CopyToClipboard(GetWeChatID());
    if (Clipboard::Text() == GetWeChatID())
        TipManager::OpenTip(TipType::SimpleTip, "复制成功");
}
