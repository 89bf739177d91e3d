#pragma once
#include "net/MessageProcessor.h"

namespace protocol {
class Task;
}

// The lists of games to be played: a day's, a camp's, an ability's. What this device has done counts in them at once,
// also while the server has not heard of it.
struct TaskLists {
    // As MessageProcessor::Await. When something was done since the list was last told, `answered` hears that list at
    // once, and then the server's.
    static void Ask(Ref<Thing> owner, const protocol::Msg_C2S& question, MessageEventPoolManager::Callback answered,
        std::function<void()> lost = nullptr, Asking asking = {});
    static void CountKept(protocol::Task& task);
    // A place in an ability's games of another day: each morning they are others, and yesterday's count nowhere.
    static bool IsOutdated(int64_t place);
};
