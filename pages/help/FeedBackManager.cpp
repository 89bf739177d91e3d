/*
 * Asks the service about replies to feedbacks: for a page of them, whether there are unread ones,
 * and to mark them as read. The two methods that need an answer pass a small lambda to
 * MessageProcessor::Await, which takes the wanted part out of the message and gives it to the
 * caller. Marking as read is sent without a handler for its result.
 */
#include "pages/help/FeedBackManager.h"
#include "net/MessageProcessor.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Script.h"

void FeedBackManager::SendMessageRequestFeedbackList(
    Ref<Thing> owner, Listed success, std::function<void()> lost, int page, int pageCount)
{
    HOTFIX_STATIC(owner, success, lost, page, pageCount);
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_FEEDBACK_LIST_C2S);
    protocol::RequestFeedbackList_C2S& ask = *msg.mutable_requestfeedbacklist();
    ask.set_page(page);
    ask.set_pagecount(pageCount);
    ask.set_isreplylist(true);
    MessageProcessor::Await(owner, msg,
        [success = std::move(success)](const protocol::Msg_S2C& answer) {
            const auto& list = answer.requestfeedbacklist().feedbacklist();
            // The protobuf list is copied into a vector, so the caller gets no view into the
            // message.
            success({ list.begin(), list.end() });
        },
        std::move(lost), { .how = Asking::UntilAnswered });
}

void FeedBackManager::SendMessageRequestFeedbackUnread(Ref<Thing> owner, std::function<void(bool isUnread)> success)
{
    HOTFIX_STATIC(owner, success);
    const auto answered = [success = std::move(success)](
                              const protocol::Msg_S2C& answer) { success(answer.requestfeedbackunread().unread()); };
    // Unlike the list, this question has no handler for being lost, hence the nullptr.
    MessageProcessor::Await(owner, MessageProcessor::Request(protocol::REQUEST_FEEDBACK_UN_READ_C2S), answered, nullptr,
        { .how = Asking::UntilAnswered });
}

void FeedBackManager::SendMessageRequestFeedbackRead()
{
    HOTFIX_STATIC();
    protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_READ_FEEDBACK_C2S);
    // −1 names no single feedback: the request is meant for all at once.
    msg.mutable_requestfeedbackread()->set_id(-1);
    MessageProcessor::SendHttpMessage(msg);
}

CALLS(FeedBackManager::SendMessageRequestFeedbackList, FeedBackManager::SendMessageRequestFeedbackUnread,
    FeedBackManager::SendMessageRequestFeedbackRead)
