#pragma once
#include "stage/Clock.h"
#include <future>
#include <thread>

// Work that would cost frames, on another thread. It takes what it needs by value.
//     std::future<bool> kept = Beside([=] { return Write(file, bytes); });
//     WAIT(When([&] { return IsReady(kept); }));
template <class Work> auto Beside(Work work)
{
    std::packaged_task<std::invoke_result_t<Work>()> task(std::move(work));
    auto later = task.get_future();
    std::thread([awaited = Clock::Awaited(), task = std::move(task)]() mutable { task(); }).detach();
    return later;
}
template <class T> bool IsReady(const std::future<T>& later)
{
    return later.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
