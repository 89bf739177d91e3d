#pragma once
#include "stage/Clock.h"
#include <functional>
#include <future>

// Work that would cost frames, on another thread. It takes what it needs by value.
//     std::future<bool> kept = Beside([=] { return Write(file, bytes); });
//     WAIT(When([&] { return IsReady(kept); }));
// A page has no other threads: there it is done between two frames, one work after another.
void RunBeside(std::function<void()> work);
bool RunNextBeside(); // without threads: what has waited longest; false: nothing waits
extern const bool hasThreads;

template <class Work> auto Beside(Work work)
{
    auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work>()>>(std::move(work)); // to be copied
    auto later = task->get_future();
    RunBeside([task = std::move(task)] { (*task)(); });
    return later;
}
template <class T> bool IsReady(const std::future<T>& later)
{
    return later.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
