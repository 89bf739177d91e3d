#pragma once
#include "server/Rules.h"
#include <chrono>
#include <condition_variable>
#include <deque>
#include <future>
#include <set>
#include <thread>

namespace server {
// Where requests from all sides wait to be answered, one after another on one thread. Whatever has come in meanwhile
// becomes one group: a single write to the disk makes it safe, and only then is anybody answered.
//
// Whoever has taken the least time lately goes first. So nobody waits for a stranger's heap of questions, only for the
// one that is being answered.
class Desk {
public:
    using Clock = std::function<int64_t()>; // milliseconds since 1970
    struct Asker {
        std::string address, token;
    };

    Desk(Store& store, Rules& rules, Clock clock);
    ~Desk();
    void Open(); // Until then there is no thread: whoever asks does the work.

    // These wait for their answer, and throw when the store fails.
    Reply Ask(const protocol::Msg_C2S& request, Way way = Way::Web, const std::string& address = "");
    // A new connection, and what it has to hear
    std::pair<Visitor, std::vector<Push>> Meet(const std::string& token, const std::string& address = "");
    bool TakeRoom(const std::string& address, int64_t bytes); // for a file; less than 0 gives back
    std::set<std::string> PicturesInFeedback();
    void Do(std::function<void()> work, const Asker& asker = {});

private:
    using Time = std::chrono::steady_clock::duration;
    struct Job {
        std::function<void()> work;
        Asker asker;
        std::promise<void> done {};
        std::pair<Time, Time> taken {}; // by its address, and by its account
    };

    void Work();
    void AnswerGroup();
    std::deque<Job> AllWaiting();                         // in their order
    std::shared_ptr<void> PlaceFor(const Digest& digest); // until it is made; null when nobody else may wait

    Store& store;
    Rules& rules;
    const Clock clock;
    std::mutex lock;
    std::condition_variable arrived;
    std::deque<Job> waiting;
    std::map<std::string, Time> taken; // in this second, by addresses and tokens; only for whoever does the work
    std::chrono::steady_clock::time_point second;
    std::set<int64_t> digested; // Whose passwords are being made into digests.
    bool isClosing = false;
    std::thread thread;
};
}
