#include "pages/agreement/AgreementNode.h"
#include "account/LoginNode.h"
#include "framework/InputUtils.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "framework/UIUtils.h"
#include "net/NetWorkConfigUtils.h"
#include "utils/MiscUtils.h"
#include "widgets/Paragraphs.h"

COMPONENT(AgreementNode, Node)

static const Filler opened(LoginNode::showAgreement,
    [](std::string_view title, std::string_view content) { AgreementNode::ShowAgreement(title, content, false); });

void AgreementNode::ShowAgreement(std::string_view title, std::string_view contentId, bool isAboutUs)
{
    HOTFIX_STATIC(title, contentId, isAboutUs);
    constexpr std::string_view privacyPolicy = "30012000160";
    static constexpr struct {
        std::string_view title, page, content;
    } agreements[] = {
        { privacyPolicy, "/kid-privacy-policy.html", "30013000240" },
        { "30012000180", "/kid-yhxy.html", "30013000230" },
        { "CHILD_POLIYY_30012000160", "/kid-etysbhzy.html", "CHILD_POLIYY_30013000240" },
    };
    std::string where;
    for (const auto& agreement : agreements) {
        if (agreement.title != title)
            continue;
        const std::string& site = NetWorkConfigUtils::hosts.agreements;
        if (!site.empty() && MiscUtils::IsNetworkConnecting()
            && ThirdPartySdkManager::OpenURL(site + std::string(agreement.page)))
            return;
        contentId = agreement.content;
        if (NetWorkConfigUtils::isServerInside)
            where = MultilingualManager::GetTextDescribeFromId("STAYS_ON_DEVICE") + "\n\n";
    }

    const Ref<AgreementNode> node = NodeManager::OpenFloatNode<AgreementNode>();
    if (!node)
        return;
    InputUtils::ProhibitDeviceBack = false; // The back key closes this one, not what lies below.
    node->isAboutUs = isAboutUs;
    node->title->SetText(MultilingualManager::GetTextDescribeFromId(title));
    node->btnSDK->SetActive(title == privacyPolicy);
    UIUtils::OnClick(node->btnSDK, [] { NodeManager::OpenNode("SDKDirectoryNode"); });
    SetParagraphs(node->desText,
        MultilingualManager::Complete(where + MultilingualManager::GetTextDescribeFromId(contentId)), "\n\n");
}

void AgreementNode::Open()
{
    HOTFIX();
    object->SetActive(true);
}

void AgreementNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void AgreementNode::Ended()
{
    if (isAboutUs)
        onAboutUsClosed();
}
