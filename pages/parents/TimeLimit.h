#pragma once
#include "framework/Node.h"
#include "stage/Event.h"
#include "widgets/ScrollRectChildCenter.h"

class Film;
class Sound;
class Timer;

// Counts how long the app is used on a day, while it is in front. When the parents' limit is reached, a lock closes it
// on every page until they open it again, or until another day. What was played is kept: nobody gets more by ending the
// app or by changing the date. Signing out, which parents do, begins the time anew: it is for another child.
class TimeLimitTimerNew : public Component {
public:
    METHODS(Instance, Limit, SetLimit, Resume, InitTimeStart, Unlock, Left, onPeriod, TimerEndAction)
    STATE(length, played, kept, looked, since, isRunning, isLocked, hasFocus, hasCome)

    static Ref<TimeLimitTimerNew> Instance();
    static int Limit(); // in seconds; 0: none
    static void SetLimit(int seconds);

    void Resume();                     // after a start of the app
    void InitTimeStart(int limitTime); // A period that runs already goes on, with the new length.
    void Unlock();
    int Left() const; // seconds; none while nothing runs
    Event<> onPeriod; // Another one runs, or none.

    void Created() override;
    void Update() override;
    double Rests() const override { return isRunning || isLocked ? looksEvery : untilWoken; }

private:
    void Stop();
    void Keep(double seconds);
    bool LookAtDay();
    static bool IsBedtime();
    void TimerEndAction();
    void HoldLock();

    static constexpr double looksEvery = 1; // seconds

    int length = 0;
    double played = 0, kept = 0; // seconds of this period; as many stand on the device
    double looked = 0, since = 0;
    bool isRunning = false, isLocked = false, hasFocus = true;
    bool hasCome = true; // Somebody has brought the app to the front since the last look.
};

// The wheel on which parents choose the limit
class SelectTimeLimitPanl : public Node {
public:
    FIELDS(scrollRectChildCenter, confirmBtn, contet)
    METHODS(ConfirmBtnClick, ItemChanged)
    void Init() override;
    void Open() override;
    void IntoOutLine() override;

private:
    void ConfirmBtnClick();
    void ItemChanged(Ref<Object> entry, float away);

    Ref<ScrollRectChildCenter> scrollRectChildCenter;
    Ref<Object> confirmBtn, contet; // the entries, named after their minutes
};

// 亮亮 sleeps: time is up. It lies over all pages, and until it is closed all that is below it stands still: games,
// films, sounds and music.
class TimeLimitNode : public Node {
public:
    FIELDS(cutDownTimer, parentVerifyBtn, exitAppBtn)
    METHODS(SetTimeCutDown, LayOver)
    STATE(films, sounds, hadMusic, hadOwnMusic)
    void Init() override;
    void Open() override;
    void IntoOutLine() override;
    void Close(bool isActiveClose) override;
    void Update() override;

    static void LayOver(Ref<Node> node); // over all pages, and so in motion

    // For modules: soon after it was opened, and whenever the app comes to the front. cutDownTimer counts down.
    void SetTimeCutDown(bool isFocus);

private:
    void KeepStill();

    Ref<Timer> cutDownTimer;
    Ref<Object> parentVerifyBtn, exitAppBtn;
    std::vector<Ref<Film>> films;
    std::vector<Ref<Sound>> sounds;
    bool hadMusic = false, hadOwnMusic = false;
};
