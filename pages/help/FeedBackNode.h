#pragma once
#include "framework/Node.h"
#include "widgets/Tab.h"

class SuggestContentPanl;
namespace protocol {
class Feedback;
}

// Parents write to the service here, and read its replies.
class FeedBackNode : public Node {
public:
    FIELDS(HelperCenterBtn, suggestContentPanl, writeTab, repliesTab, replyScrollViewContent, replyCell, noMessageObj,
        lostObj)
    METHODS(OnToggleGroupValueChanged, RequestFeedbackList, OnRequestFeedbackList)
    STATE(isListed)
    void Init() override;
    void IntoOutLine() override; // Nobody can be written to, but there are answers.

    Ref<SuggestContentPanl> suggestContentPanl;

private:
    void OnToggleGroupValueChanged(int tab); // 0: writing, 1: the replies
    void RequestFeedbackList();
    void OnRequestFeedbackList(const std::vector<protocol::Feedback>& list);

    Ref<Object> HelperCenterBtn;
    Ref<Tab> writeTab, repliesTab;
    Ref<Object> replyScrollViewContent, replyCell, noMessageObj;
    Ref<Object> lostObj; // in place of a list that did not come: a tap asks again
    bool isListed = false;
};
