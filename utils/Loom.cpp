/*
 * Passes actions between threads. QueueOnMainThread stores them under the lock, at once or with a
 * time, and Update takes out what is due and runs it. Enabled and Disabled open and close the
 * queue through isLive. RunAsync goes the other way and limits the work under way with a
 * semaphore.
 */
#include "utils/Loom.h"
#include "stage/Beside.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include <atomic>
#include <mutex>
#include <semaphore>

COMPONENT(Loom, Component)

namespace {
struct DelayedQueueItem {
    double time; // of the game's clock
    Loom::Action action;
};

std::mutex lock; // for these three
bool isLive = false;
std::vector<Loom::Action> actions;
std::vector<DelayedQueueItem> delayed;

PerRun<Ref<Loom>> current;
PerRun<bool> initialized;
std::counting_semaphore<Loom::maxThreads> freeThreads { Loom::maxThreads };

void Try(const Loom::Action& action, const Thing* where)
{
    try {
        if (action)
            action();
    } catch (...) {
        LogCaught(where);
    }
}
}

void Loom::Initialize()
{
    if (*initialized)
        return;
    // Set before the object is made, so that a call to Current() meanwhile does not make a second
    // one.
    initialized = true;
    current = Object::New("Loom", Scene::Root())->Add<Loom>();
}

Ref<Loom> Loom::Current()
{
    Initialize();
    return current;
}

void Loom::QueueOnMainThread(Action action, float time)
{
    {
        const std::lock_guard guard(lock);
        if (!isLive)
            return;
        // Any time other than 0 goes by the clock; a negative one is due at the next Update.
        if (time == 0)
            actions.push_back(std::move(action));
        else
            delayed.push_back({ std::atomic_ref(Clock::now).load() + time, std::move(action) });
    }
    // Only after the action is stored, so that the frame this brings about finds it.
    Screen::Wake();
}

void Loom::RunAsync(Action action)
{
    // The caller itself waits here for a place, and the worker gives it back. A semaphore allows
    // that across threads, a mutex would not.
    if (hasThreads)
        freeThreads.acquire();
    RunBeside([action = std::move(action)] {
        // Try lets no exception out; otherwise the place would never be released.
        Try(action, nullptr);
        if (hasThreads)
            freeThreads.release();
    });
}

// A module knows one thread only.
static const HotModule::Word runAsync { "Loom.RunAsync",
    [](Loom::Action action) { Loom::QueueOnMainThread(std::move(action)); } };

void Loom::Enabled()
{
    const std::lock_guard guard(lock);
    isLive = true;
}

void Loom::Update()
{
    std::vector<Action> due; // Outside the lock, and apart from what the actions themselves add
    {
        const std::lock_guard guard(lock);
        due.swap(actions);
        // Clock::now must not change between the loop and erase_if: an item falling due in between
        // would be erased without having run. Due items follow the immediate actions in the order
        // of queueing, not of their times.
        const auto isDue = [](const DelayedQueueItem& item) { return item.time <= Clock::now; };
        for (DelayedQueueItem& item : delayed)
            if (isDue(item))
                due.push_back(std::move(item.action));
        std::erase_if(delayed, isDue);
    }
    for (const Action& action : due)
        Try(action, this);
}

double Loom::Rests() const
{
    const std::lock_guard guard(lock);
    // A delayed action also gives 0, since no Wake comes when its time is reached.
    return actions.empty() && delayed.empty() ? untilWoken : 0;
}

void Loom::Disabled()
{
    // The lock that QueueOnMainThread takes as well, so no action slips in once the lists are
    // cleared.
    const std::lock_guard guard(lock);
    isLive = false;
    actions.clear();
    delayed.clear();
}
