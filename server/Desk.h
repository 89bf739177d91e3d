#pragma once
#include "server/Rules.h"
#include <condition_variable>
#include <deque>
#include <future>
#include <set>
#include <thread>

namespace server {
// Where requests from all sides wait to be answered, one after another on one thread; without threads, on the caller's.
// Whatever has come in meanwhile becomes one group: a single write to the disk makes it safe, and only then is anybody
// answered.
class Desk {
public:
    using Clock = std::function<int64_t()>; // milliseconds since 1970

    Desk(Store& store, Rules& rules, Clock clock);
    ~Desk();

    // These wait for their answer, and throw when the store fails.
    Reply Ask(const protocol::Msg_C2S& request, Way way = Way::Web, const std::string& address = "");
    std::pair<Visitor, std::vector<Push>> Meet(const std::string& token); // A new connection, and what it has to hear.
    std::set<std::string> PicturesInFeedback();
    void Do(std::function<void()> work);

private:
    struct Job {
        std::function<void()> work;
        std::promise<void> done;
    };

    void Work();
    void AnswerGroup();
    std::shared_ptr<void> PlaceFor(const Digest& digest); // until it is made; null when nobody else may wait

    Store& store;
    Rules& rules;
    const Clock clock;
    std::mutex lock;
    std::condition_variable arrived;
    std::deque<Job> waiting;
    std::set<int64_t> digested; // Whose passwords are being made into digests.
    bool isClosing = false;
    std::thread thread;
};
}
