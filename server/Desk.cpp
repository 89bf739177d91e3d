#include "server/Desk.h"
#include "server/rules/Account.h"

namespace server {

using std::chrono::steady_clock;

Desk::Desk(Store& store, Rules& rules, Clock clock)
    : store(store)
    , rules(rules)
    , clock(std::move(clock))
{
}

void Desk::Open() { thread = std::thread(&Desk::Work, this); }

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
        Do([&] { reply = rules.Answer(request, clock(), digest, way, address); }, { address, request.token() });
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

std::pair<Visitor, std::vector<Push>> Desk::Meet(const std::string& token, const std::string& address)
{
    std::pair<Visitor, std::vector<Push>> met;
    const auto meet = [&] {
        met.first = rules.Visit(token, clock(), Way::Socket);
        met.second = rules.Waiting(met.first.user);
    };
    Do(meet, { address, token });
    return met;
}

bool Desk::TakeRoom(const std::string& address, int64_t bytes)
{
    bool hasRoom = address.empty();
    if (!hasRoom)
        Do([&] { hasRoom = rules.TakeRoom(address, clock(), bytes); }, { address, "" });
    return hasRoom;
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

void Desk::Do(std::function<void()> work, const Asker& asker)
{
    std::future<void> done;
    {
        const std::lock_guard guard(lock);
        waiting.push_back({ std::move(work), asker });
        done = waiting.back().done.get_future();
    }
    arrived.notify_one();
    if (!thread.joinable())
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

std::deque<Desk::Job> Desk::AllWaiting()
{
    const std::lock_guard guard(lock);
    if (const auto now = steady_clock::now(); now - second > std::chrono::seconds(1)) {
        second = now;
        taken.clear();
    }
    for (Job& job : waiting)
        job.taken = { taken[job.asker.address], taken[job.asker.address + " " + job.asker.token] };
    std::ranges::stable_sort(waiting, {}, &Job::taken);
    return std::exchange(waiting, {});
}

void Desk::AnswerGroup()
{
    // The others are for the next group. Whoever asks what takes long has one without anybody who would wait for it.
    constexpr std::chrono::milliseconds longest { 5 };
    std::deque<Job> group = AllWaiting();
    try {
        store.Begin();
        const auto begun = steady_clock::now();
        auto next = group.begin();
        for (auto before = begun; next != group.end() && before - begun < longest; ++next) {
            if (next != group.begin() && next->taken.second > longest)
                break;
            next->work();
            const Time time = steady_clock::now() - before;
            taken[next->asker.address] += time;
            taken[next->asker.address + " " + next->asker.token] += time;
            before += time;
        }
        {
            const std::lock_guard guard(lock);
            waiting.insert(waiting.begin(), std::move_iterator(next), std::move_iterator(group.end()));
        }
        group.erase(next, group.end());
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
