#include "for-modules/TimeLimitTimer.h"
#include "framework/NodeManager.h"
#include "framework/tests/App.h"
#include "pages/parents/TimeLimit.h"
#include "stage/HotFix.h"
#include "utils/Dates.h"

using namespace protocol;

struct OlderLimit : App {
    OlderLimit() { SignIn(); }
    ~OlderLimit() override { HotModule::Unload(); }
    void Play(int seconds) // in steps that games know
    {
        for (; seconds > 0; seconds -= 10)
            Pass(10);
    }
    // As if the app was locked so long ago, with a limit of a minute.
    void LockedFor(int minutes)
    {
        const int64_t now = MiscUtils::GetMillisecondsTimeStampByDateTime(Now());
        TimeLimitTimer::Instance()->ReportAppPlayTimeLimitC2S(now - minutes * 60'000);
        TimeLimitTimer::Instance()->ReportTimeLimitSettingC2S(60);
        TimeLimitTimer::Instance()->Release();
        Pass(1);
        transport->sent.clear();
        HotModule::Load("TimeLimitTimer.Instance():Init()");
        Pass(1);
    }
    static bool IsLocked() { return bool(NodeManager::GetNode<TimeLimitNode>()); }
    int64_t LimitOnServer()
    {
        return Ask(MessageProcessor::Request(REQUEST_TIME_LIMIT_SETTING_C2S)).requesttimelimitsetting().time();
    }
    int64_t StartOnServer()
    {
        return Ask(MessageProcessor::Request(REQUEST_APP_PLAY_TIME_LIMIT_C2S)).requestappplaytimelimit().time();
    }
};

TEST_F(OlderLimit, LocksAfterTheGameInWhichTimeIsUp)
{
    const Ref<TimeLimitTimer> limit = TimeLimitTimer::Instance();
    limit->Init();
    Pass(1);
    limit->ReportTimeLimitSettingC2S(60);
    Play(100); // No game is played.
    limit->GameStart();
    Play(40);
    limit->GameOver();
    EXPECT_FALSE(IsLocked());

    limit->GameStart();
    Scene::onFocus(false);
    Play(100);
    limit->GameOver(); // not heard in the background
    Scene::onFocus(true);
    Pass(10);
    limit->GameOver();
    EXPECT_FALSE(IsLocked());

    limit->GameStart();
    Play(30);
    EXPECT_FALSE(IsLocked());
    limit->GameOver();
    EXPECT_TRUE(IsLocked());
    Pass(1);
    EXPECT_GT(StartOnServer(), 0);
}

TEST_F(OlderLimit, HoldsForHalfAnHourAndEndsWithTheLimit)
{
    LockedFor(20);
    EXPECT_TRUE(IsLocked());
    EXPECT_EQ(LimitOnServer(), 60);

    LockedFor(31);
    EXPECT_FALSE(IsLocked());
    EXPECT_EQ(Sent(REPORT_APP_PLAY_TIME_LIMIT_C2S), 2);
    EXPECT_EQ(Sent(REPORT_TIME_LIMIT_SETTING_C2S), 1);
    EXPECT_EQ(StartOnServer(), -1);
    EXPECT_EQ(LimitOnServer(), -1);
}

TEST_F(OlderLimit, HoldsAlsoWhenTheServerHasNotHeardOfIt)
{
    Reach(false);
    Pass(1);
    TimeLimitTimer::Instance()->RestrictGame();
    EXPECT_TRUE(IsLocked());
    Reach(true);
    Pass(1);
    EXPECT_EQ(StartOnServer(), -1);
    TimeLimitTimer::Instance()->Init();
    Pass(1);
    EXPECT_TRUE(IsLocked());
}
