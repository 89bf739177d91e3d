#include "server/Desk.h"
#include "server/rules/Account.h"
#include "stage/Beside.h"

namespace server {

Desk::Desk(Store& store, Rules& rules, Clock clock)
    : store(store)
    , rules(rules)
    , clock(std::move(clock))
{
    if (hasThreads)
        thread = std::thread(&Desk::Work, this);
}

Desk::~Desk()
{
    {
        const std::lock_guard guard(lock);
        isClosing = true;
    }
    arrived.notify_one();
    if (thread.joinable())
        thread.join();
}

Reply Desk::Ask(const protocol::Msg_C2S& request, Way way, const std::string& address)
{
    Reply reply;
    Digest digest;
    std::shared_ptr<void> place;
    for (;;) {
        Do([&] { reply = rules.Answer(request, clock(), digest, way, address); });
        if (!reply.wanted)
            return reply;
        digest = *reply.wanted;
        if (!place)
            place = PlaceFor(digest);
        digest.isRefused = !place;
        if (place)
            digest.Make();
    }
}

// One of each account, so that nobody tries many passwords at once; and of all so few that most threads stay free.
std::shared_ptr<void> Desk::PlaceFor(const Digest& digest)
{
    constexpr size_t most = 32;
    const std::lock_guard guard(lock);
    if (digested.size() >= most || !digested.insert(digest.user).second)
        return nullptr;
    return { this, [user = digest.user](Desk* desk) {
                const std::lock_guard guard(desk->lock);
                desk->digested.erase(user);
            } };
}

std::pair<Visitor, std::vector<Push>> Desk::Meet(const std::string& token)
{
    std::pair<Visitor, std::vector<Push>> met;
    Do([&] {
        met.first = rules.Visit(token, clock(), Way::Socket);
        met.second = rules.Waiting(met.first.user);
    });
    return met;
}

std::set<std::string> Desk::PicturesInFeedback()
{
    std::set<std::string> pictures;
    Do([&] {
        store.Each("SELECT report FROM feedback", {}, [&](const Row& row) {
            protocol::ReportFeedback_C2S report;
            report.ParsePartialFromString(row.Text(0));
            pictures.merge(PicturesOf(report));
        });
    });
    return pictures;
}

void Desk::Do(std::function<void()> work)
{
    std::future<void> done;
    {
        const std::lock_guard guard(lock);
        waiting.push_back({ std::move(work), {} });
        done = waiting.back().done.get_future();
    }
    arrived.notify_one();
    if (!hasThreads)
        AnswerGroup();
    done.get();
}

void Desk::Work()
{
    for (;;) {
        {
            std::unique_lock guard(lock);
            arrived.wait(guard, [&] { return isClosing || !waiting.empty(); });
            if (waiting.empty())
                return;
        }
        AnswerGroup();
    }
}

void Desk::AnswerGroup()
{
    std::deque<Job> group;
    {
        const std::lock_guard guard(lock);
        group.swap(waiting);
    }
    try {
        store.Begin();
        for (Job& job : group)
            job.work();
        store.Commit();
        for (Job& job : group)
            job.done.set_value();
    } catch (...) {
        const std::exception_ptr failure = std::current_exception();
        try {
            store.Rollback();
        } catch (const std::exception&) { // The next group's Begin tells whether the store still works.
        }
        for (Job& job : group)
            job.done.set_exception(failure);
    }
}

}
