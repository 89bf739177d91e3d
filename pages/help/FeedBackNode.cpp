/*
 * Switches between writing and the replies, and loads the replies when their tab is opened. A
 * change of tab goes through OnToggleGroupValueChanged, which may start RequestFeedbackList; the
 * answer arrives in OnRequestFeedbackList, where the rows are built. isListed ties these together:
 * it becomes true with the first answer, and until then opening the tab asks again.
 */
#include "pages/help/FeedBackNode.h"
#include "framework/NodeManager.h"
#include "framework/TipManager.h"
#include "framework/UIUtils.h"
#include "net/protocol/messages.pb.h"
#include "pages/help/FeedBackManager.h"
#include "pages/help/FeedbackCell.h"
#include "pages/help/SuggestContentPanl.h"
#include "utils/MessageDispatcher.h"

COMPONENT(FeedBackNode, Node)

void FeedBackNode::Init()
{
    HOTFIX();
    Node::Init();
    UIUtils::OnClick(HelperCenterBtn, [] { NodeManager::OpenNode("HelperCenterNode"); });
    UIUtils::OnClick(lostObj, [this] { RequestFeedbackList(); });
    // The bool becomes the number of the tab: false is 0, true is 1.
    repliesTab->onChange.Add(this, [this](bool isReplies) { OnToggleGroupValueChanged(isReplies); });
}

void FeedBackNode::IntoOutLine()
{
    HOTFIX();
    NodeManager::OpenNode("HelperCenterNode");
    TipManager::OpenTip(TipType::SimpleTip, "80000700012");
}

void FeedBackNode::OnToggleGroupValueChanged(int tab)
{
    HOTFIX(tab);
    if (tab == 0 && repliesTab->IsSet()) // Else the tap on the other tab leads here.
        writeTab->Set(true);
    if (tab != 1)
        return;
    if (!repliesTab->IsSet()) // It leads back here.
        return repliesTab->Set(true);
    if (!isListed)
        RequestFeedbackList();
    MessageDispatcher::Broadcast(MessageGameName::Game::OnCustomerServiceRedDotRefresh, false);
}

void FeedBackNode::RequestFeedbackList()
{
    HOTFIX();
    constexpr int pageCount = 50;
    lostObj->SetActive(false);
    // Page 1 is asked for, with a page size of 50. If the request gets lost, lostObj appears only
    // while no earlier list is on the screen.
    FeedBackManager::SendMessageRequestFeedbackList(
        this, [this](const std::vector<protocol::Feedback>& list) { OnRequestFeedbackList(list); },
        [this] { lostObj->SetActive(!isListed); }, 1, pageCount);
}

void FeedBackNode::OnRequestFeedbackList(const std::vector<protocol::Feedback>& list)
{
    HOTFIX(list);
    isListed = true;
    lostObj->SetActive(false);
    // The rows of an earlier answer go first, or a repeated request would show the replies twice.
    UIUtils::DestroyChildren(replyScrollViewContent);
    // An empty list leaves this true, and then nothing is reported as read.
    bool isAllRead = true;
    for (const protocol::Feedback& feedback : list) {
        const Ref<FeedbackCell> cell = replyCell->Copy(replyScrollViewContent)->Find<FeedbackCell>();
        cell->SetData(feedback);
        cell->object->SetActive(true);
        isAllRead = isAllRead && feedback.isread();
    }
    noMessageObj->SetActive(list.empty());
    if (!isAllRead)
        FeedBackManager::SendMessageRequestFeedbackRead();
}
