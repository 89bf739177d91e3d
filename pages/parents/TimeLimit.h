#pragma once
#include "framework/Node.h"
#include "stage/Label.h"
#include "widgets/ScrollRectChildCenter.h"

// Counts how long the app is used at a stretch, while it is in front. When the parents' limit is reached, a lock closes
// it on every page until they open it again, or until another day.
class TimeLimitTimerNew : public Component {
public:
    static Ref<TimeLimitTimerNew> Instance();
    static int Limit(); // in seconds; 0: none
    static void SetLimit(int seconds);

    void Resume();                     // after a start of the app
    void InitTimeStart(int limitTime); // A period that runs already goes on, with the new length.
    void Unlock();
    int Left() const; // seconds; none while nothing runs

    void Created() override;
    void Update() override;
    double Rests() const override { return isRunning || isLocked ? looksEvery : untilWoken; }

private:
    void TimerEndAction();
    void HoldLock();

    static constexpr double looksEvery = 1; // seconds

    int length = 0;
    double played = 0, looked = 0;
    bool isRunning = false, isLocked = false, hasFocus = true;
};

// The wheel on which parents choose the limit
class SelectTimeLimitPanl : public Node {
public:
    FIELDS(scrollRectChildCenter, confirmBtn, contet)
    void Init() override;
    void Open() override;
    void IntoOutLine() override { Open(); }

private:
    void ConfirmBtnClick();
    void ItemChanged(Ref<Object> entry, float away);

    Ref<ScrollRectChildCenter> scrollRectChildCenter;
    Ref<Object> confirmBtn, contet; // the entries, named after their minutes
};

// 亮亮 sleeps: time is up.
class TimeLimitNode : public Node {
public:
    FIELDS(parentVerifyBtn, exitAppBtn)
    void Init() override;
    void IntoOutLine() override { Open(); }

private:
    Ref<Object> parentVerifyBtn, exitAppBtn;
};
