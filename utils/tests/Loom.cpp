#include "utils/Loom.h"
#include "stage/Log.h"
#include "stage/Scene.h"
#include <atomic>
#include <gmock/gmock.h>
#include <thread>

struct LoomTest : testing::Test {
    LoomTest() { Loom::Initialize(); }
    ~LoomTest() override { Scene::EndRun(); }

    Loom::Action Say(int word)
    {
        return [this, word] { said.push_back(word); };
    }
    std::vector<int> said;
};

TEST_F(LoomTest, RunsWorkOfOtherThreadsInOrderAndInSpiteOfFailures)
{
    std::thread([this] {
        Loom::QueueOnMainThread(Say(1));
        Loom::QueueOnMainThread([] { throw std::runtime_error("one fails"); });
        Loom::QueueOnMainThread([this] { Loom::QueueOnMainThread(Say(3)); });
        Loom::QueueOnMainThread(Say(2));
    }).join();
    EXPECT_TRUE(said.empty());
    Scene::Frame(0.1);
    EXPECT_THAT(said, testing::ElementsAre(1, 2));
    EXPECT_TRUE(LogLines().back().second.starts_with("one fails"));
    Scene::Frame(0.1);
    EXPECT_THAT(said, testing::ElementsAre(1, 2, 3));
}

TEST_F(LoomTest, DelaysCountGameTime)
{
    Loom::QueueOnMainThread(Say(1), 0.25f);
    Loom::QueueOnMainThread(Say(2), 0.21f);
    Clock::scale = 0;
    for (int i = 0; i < 5; ++i)
        Scene::Frame(0.1);
    Clock::scale = 1;
    Scene::Frame(0.1);
    Scene::Frame(0.1);
    EXPECT_TRUE(said.empty());
    Scene::Frame(0.1);
    EXPECT_THAT(said, testing::ElementsAre(1, 2));
}

TEST_F(LoomTest, RunsNoMoreThanEightAtOnce)
{
    std::atomic<int> running = 0, most = 0, done = 0;
    for (int i = 0; i < 30; ++i)
        Loom::RunAsync([&] {
            most = std::max(most.load(), ++running);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            --running;
            ++done;
        });
    while (done < 30)
        std::this_thread::yield();
    EXPECT_LE(most, Loom::maxThreads);
}

TEST_F(LoomTest, FailuresAndWordsOfOtherThreadsAreLoggedAtTheirEndAndTheRunsAtLast)
{
    constexpr int count = 400;
    const size_t before = LogLines().size();
    std::atomic<int> ended = 0;
    for (int i = 0; i < count; ++i)
        Loom::RunAsync([&ended, i] {
            WriteLog(LogKind::Log, "it works");
            ++ended;
            throw std::runtime_error(std::to_string(i) + " fails");
        });
    Scene::EndRun(); // waits for those that still work
    EXPECT_EQ(ended, count);
    EXPECT_EQ(LogLines().size() - before, 2 * count);
}
