#pragma once
#include "stage/Object.h"

namespace protocol {
class Msg_S2C;
}

// The older limit: it counts the time in games, lies on the server, and locks the app for half an hour. Nothing here
// starts it, but a loaded module may, in place of TimeLimitTimerNew, with which it shares the lock:
//     local limit = TimeLimitTimer.Instance()      limit:Init()      limit:GameStart()      limit:GameOver()
class TimeLimitTimer : public Component {
public:
    METHODS(Init, RequestMessage, RefreshLimitTime, ReportTimeLimitSettingC2S, ReportAppPlayTimeLimitC2S, GameStart,
        GameOver, RestrictGame, CancelRestrict, TestLog, CountTImer, Release, Instance, RefreshRestrictState,
        ResponseRestrictStartPoint, ResponseTimeLimitSettingResult, TimerEndAction)
    STATE(isInit, isRestrictState, isGamePlaying, isFocus, limitStartTime, userSetLimitTime, played)
    static constexpr int limitTime = 1800; // seconds of a lock

    static Ref<TimeLimitTimer> Instance();
    void Init(); // once the child is signed in
    void Release();
    void RequestMessage();

    void RefreshLimitTime(int seconds);                // the parents' new one, in seconds; below 0: none
    void ReportTimeLimitSettingC2S(int seconds);       // tells the server of it
    void ReportAppPlayTimeLimitC2S(int64_t startTime); // of a lock, in milliseconds; -1: it is over

    void GameStart();
    void GameOver();
    void RestrictGame();
    void CancelRestrict(); // and with it the parents' limit

    void TestLog();    // how all stands
    void CountTImer(); // from now on the log has the time every five seconds

    void Created() override;
    void Update() override;

private:
    void OnFocus(bool has);
    void ResponseRestrictStartPoint(const protocol::Msg_S2C& answer);
    void ResponseTimeLimitSettingResult(const protocol::Msg_S2C& answer);
    void RefreshRestrictState();
    void TimerEndAction(); // The time in games is used up.
    bool IsOver() const;
    void KeepStart(int64_t startTime);
    void KeepLimit(int seconds);
    void KeepPlayed(double seconds);

    bool isInit = false, isRestrictState = false, isGamePlaying = false, isFocus = true;
    int64_t limitStartTime = -1;
    int userSetLimitTime = -1;
    double played = 0; // seconds in games since the last lock
};
