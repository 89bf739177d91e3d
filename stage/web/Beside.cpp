#include "stage/Beside.h"
#include <deque>

const bool hasThreads = false;

static std::deque<std::function<void()>> waiting;

void RunBeside(std::function<void()> work)
{
    waiting.push_back([awaited = Clock::Awaited(), work = std::move(work)] { work(); });
}

bool RunNextBeside()
{
    if (waiting.empty())
        return false;
    const std::function<void()> next = std::move(waiting.front());
    waiting.pop_front();
    next();
    return true;
}
