/*
 * Gives each work a detached thread of its own, so none waits in line.
 */
#include "stage/Beside.h"
#include <thread>

const bool hasThreads = true;

void RunBeside(std::function<void()> work)
{
    std::thread([awaited = Clock::Awaited(), work = std::move(work)] { work(); }).detach();
}

bool RunNextBeside() { return false; }
