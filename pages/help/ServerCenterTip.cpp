/*
 * Opens the feedback page as a floating one when the button is tapped.
 */
#include "pages/help/ServerCenterTip.h"
#include "framework/NodeManager.h"
#include "framework/UIUtils.h"
#include "pages/help/FeedBackNode.h"

COMPONENT(ServerCenterTip, Component)

void ServerCenterTip::Started()
{
    HOTFIX();
    UIUtils::OnClick(contactServerBtn, [] { NodeManager::OpenFloatNode<FeedBackNode>(); });
}
