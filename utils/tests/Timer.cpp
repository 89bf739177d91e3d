#include "utils/Timer.h"
#include "stage/Scene.h"
#include <gmock/gmock.h>

using Orix::EngineCoreModule::Timer;
using testing::ElementsAre;
constexpr auto infinity = std::numeric_limits<float>::infinity();

// A timer from 0 to 1, and what it tells
struct TimerTest : testing::Test {
    TimerTest()
    {
        timer->SetTo(1);
        timer->Completed.Add(timer.Get(), [this](Ref<Timer>) { ++completed; });
        timer->SecondChanged.Add(timer.Get(), [this](auto, auto, float second, float) { seconds.push_back(second); });
        timer->TimeChanged.Add(timer.Get(), [this](auto, Timer::Causation cause, float time, float change) {
            last = { cause, time, change };
        });
    }
    ~TimerTest() override { Scene::EndRun(); }

    static void Run(float time)
    {
        for (int i = 0; i < std::lround(time / 0.1f); ++i)
            Scene::Frame(0.1);
    }

    Ref<Timer> timer = Object::New("Timer", Scene::Root())->Add<Timer>();
    int completed = 0;
    std::vector<float> seconds;
    std::tuple<Timer::Causation, float, float> last;
};

TEST_F(TimerTest, CountsUpAndDownAndStops)
{
    timer->SetTo(3);
    timer->timing = true;
    Run(4);
    EXPECT_THAT(seconds, ElementsAre(1, 2, 3));
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(timer->Time(), 3);
    EXPECT_EQ(timer->Progress(), 1);
    EXPECT_FALSE(timer->timing);

    timer->SetTo(2);
    timer->SetFrom(4);
    timer->SetTime(4);
    timer->timing = true;
    Run(0.5f);
    EXPECT_NEAR(timer->Time(), 3.5f, 0.001f);
    EXPECT_NEAR(timer->Progress(), 0.25f, 0.001f);
}

TEST_F(TimerTest, BeginsAgainAsOftenAsAsked)
{
    timer->loopTime = 2;
    timer->timing = true;
    Run(1);
    EXPECT_EQ(last, std::tuple(Timer::Causation::Time, 0.f, -1.f));
    Run(5);
    EXPECT_EQ(completed, 3);
    EXPECT_FALSE(timer->timing);

    timer->loopTime = -1;
    timer->SetTime(0);
    timer->timing = true;
    Run(20);
    EXPECT_GE(completed, 3 + 18);
    EXPECT_TRUE(timer->timing);
}

TEST_F(TimerTest, StandsStillWhileHiddenOrPaused)
{
    timer->timing = true;
    timer->object->SetActive(false);
    Run(2);
    EXPECT_EQ(timer->Time(), 0);

    timer->object->SetActive(true);
    Clock::scale = 0;
    Run(2);
    EXPECT_EQ(timer->Time(), 0);
    timer->realtime = true;
    Run(0.5f);
    EXPECT_NEAR(timer->Time(), 0.5f, 0.001f);
    Clock::scale = 1;
}

TEST_F(TimerTest, KeepsValuesInBounds)
{
    timer->SetTime(5);
    EXPECT_EQ(last, std::tuple(Timer::Causation::Modify, 1.f, 1.f));
    timer->SetTo(3);
    timer->SetFrom(1);
    timer->SetProgress(0.75f);
    EXPECT_EQ(timer->Time(), 2.5f);
    EXPECT_EQ(timer->ToString(), "2.50");
    timer->SetTo(infinity);
    EXPECT_EQ(timer->Progress(), 0);

    EXPECT_THROW(timer->SetFrom(infinity), std::overflow_error);
    EXPECT_THROW(timer->SetTime(NAN), std::invalid_argument);
    EXPECT_THROW(timer->SetProgress(1.1f), std::overflow_error);
    EXPECT_EQ(timer->Time(), 2.5f);
}
