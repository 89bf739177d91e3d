#pragma once
#include "stage/Object.h"
#include <functional>

namespace protocol {
class Feedback;
}

// What the service has replied to a person's feedbacks
struct FeedBackManager {
    using Listed = std::function<void(const std::vector<protocol::Feedback>&)>;
    static void SendMessageRequestFeedbackList(
        Ref<Thing> owner, Listed success, std::function<void()> lost, int page, int pageCount);
    static void SendMessageRequestFeedbackUnread(Ref<Thing> owner, std::function<void(bool isUnread)> success);
    static void SendMessageRequestFeedbackRead(); // all of them
};
