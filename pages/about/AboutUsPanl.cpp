#include "pages/about/AboutUsPanl.h"
#include "framework/EternalAppObject.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "pages/agreement/AgreementNode.h"

COMPONENT(AboutUsPanl, Node)

void AboutUsPanl::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(privacyBtn, [this] { ShowAgreement("30012000160", "30013000240"); });
    UIUtils::OnClick(serverBtn, [this] { ShowAgreement("30012000180", "30013000250"); });
    UIUtils::OnClick(childPrivacyBtn, [this] { ShowAgreement("CHILD_POLIYY_30012000160", "30013000250"); });
    UIUtils::OnClick(iconBtn, [this] { IconClick(); });
    AgreementNode::onAboutUsClosed.Add(this, [this] { After(0, [this] { isRespondDeviceKeyboard = true; }); });
}

void AboutUsPanl::ShowAgreement(std::string_view title, std::string_view content)
{
    HOTFIX(title, content);
    AgreementNode::ShowAgreement(title, content, true);
    isRespondDeviceKeyboard = !NodeManager::GetNode<AgreementNode>(); // The back key closes the agreement first.
}

// For those who look for a fault on somebody's phone
void AboutUsPanl::IconClick()
{
    HOTFIX();
    constexpr int wanted = 20;
    if (++count < wanted)
        return;
    EternalAppObject::Instance->isDebugLog = true;
    TipManager::OpenTip(TipType::SimpleTip, "30013000650");
}
