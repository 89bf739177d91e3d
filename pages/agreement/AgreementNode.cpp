#include "pages/agreement/AgreementNode.h"
#include "account/LoginNode.h"
#include "framework/InputUtils.h"
#include "framework/MultilingualManager.h"
#include "framework/NodeManager.h"
#include "widgets/Paragraphs.h"

COMPONENT(AgreementNode, Node)

[[maybe_unused]] static const auto& opened = LoginNode::showAgreement =
    [](std::string_view title, std::string_view content) { AgreementNode::ShowAgreement(title, content, false); };

void AgreementNode::ShowAgreement(std::string_view title, std::string_view contentId, bool isAboutUs)
{
    HOTFIX_STATIC(title, contentId, isAboutUs);
    constexpr std::pair<std::string_view, std::string_view> contents[] = { { "30012000160", "30013000240" },
        { "30012000180", "30013000230" }, { "CHILD_POLIYY_30012000160", "CHILD_POLIYY_30013000240" } };
    for (const auto& [of, content] : contents)
        if (of == title)
            contentId = content;

    const Ref<AgreementNode> node = NodeManager::OpenFloatNode<AgreementNode>();
    if (!node)
        return;
    InputUtils::ProhibitDeviceBack = false; // The back key closes this one, not what lies below.
    node->isAboutUs = isAboutUs;
    node->title->SetText(MultilingualManager::GetTextDescribeFromId(title));
    SetParagraphs(node->desText, MultilingualManager::GetTextDescribeFromId(contentId), "\n\n");
}

void AgreementNode::Open()
{
    HOTFIX();
    object->SetActive(true);
}

void AgreementNode::Ended()
{
    if (isAboutUs)
        onAboutUsClosed();
}
