/*
 * Counts the seconds of use against the parents' limit and locks the app when they are used up.
 * Update drives it: it adds time, looks for another day, ends the period and keeps the lock on
 * top. The timer's fields are mirrored in Preferences, from which Resume goes on after a start.
 * The wheel hands its choice to SetLimit; the lock screen opens ParentsVerifyNode, which calls
 * Unlock after a full turn. While the lock is open it pauses what plays, and its Close sets that
 * going again.
 */
#include "pages/parents/TimeLimit.h"
#include "framework/AudioManager.h"
#include "framework/EternalAppObject.h"
#include "framework/FrameworkNecessaryUtils.h"
#include "framework/InputUtils.h"
#include "framework/NativeMusicTools.h"
#include "framework/NodeManager.h"
#include "framework/PageManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "net/ServerTimeManager.h"
#include "pages/parents/ParentsVerifyNode.h"
#include "pages/rest/RestClock.h"
#include "pages/rest/RestRootNode.h"
#include "stage/Clock.h"
#include "stage/Film.h"
#include "stage/Group.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Scene.h"
#include "stage/Screen.h"
#include "stage/TheOnly.h"
#include "utils/Dates.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "widgets/Timer.h"
#include "widgets/UiEventListener.h"

COMPONENT(TimeLimitTimerNew, Component)
COMPONENT(SelectTimeLimitPanl, Node)
COMPONENT(TimeLimitNode, Node)

constexpr std::string_view limitKey = "LimiTimeNew", runsKey = "AddPlayAppTime", lockedKey = "TimeLimitLocked",
                           dayKey = "TimeLimitDay", playedKey = "TimeLimitPlayed";

Ref<TimeLimitTimerNew> TimeLimitTimerNew::Instance() { return TheOnly<TimeLimitTimerNew>(); }

int TimeLimitTimerNew::Limit()
{
    HOTFIX_STATIC();
    return Preferences::GetInt(limitKey);
}

void TimeLimitTimerNew::SetLimit(int seconds)
{
    HOTFIX_STATIC(seconds);
    const Ref<TimeLimitTimerNew> timer = Instance();
    Preferences::SetInt(limitKey, seconds);
    // With 900 seconds played, a new limit of 1800 leaves 900. A limit of 600 stops the period and
    // begins a full one of 600, and 0 stops it without another.
    if (seconds <= timer->played) // Parents give this much time, and no lock at once; or they want no limit.
        timer->Stop();
    timer->InitTimeStart(seconds);
}

void TimeLimitTimerNew::Created()
{
    looked = since = Clock::real;
    // Stored at each change of focus, because a system may end an app in the background without
    // telling it.
    Scene::onFocus.Add(this, [this](bool has) {
        hasFocus = has;
        hasCome = hasCome || has;
        Keep(played);
    });
    Scene::onQuit.Add(this, [this] { Keep(played); });
    RuntimeTool::onExitLogin.Add(this, [this] { // A parent did it, for another child. The next home makes another one.
        // Only the played time is cleared; the limit and the mark of a running period stay stored.
        Keep(0);
        object->Destroy();
    });
}

// ---- The period ----

void TimeLimitTimerNew::Resume()
{
    HOTFIX();
    // A lock that was stored goes first: no period begins under it, and Update brings the lock
    // back.
    isLocked = Preferences::Has(lockedKey);
    if (!isLocked && Preferences::GetInt(runsKey) == 1)
        InitTimeStart(Limit());
}

void TimeLimitTimerNew::InitTimeStart(int limitTime)
{
    HOTFIX(limitTime);
    if (limitTime <= 0)
        return;
    // Only a period that begins reads the stored time. One that runs is ahead of it by up to half
    // a minute, and would lose that.
    if (!std::exchange(isRunning, true))
        played = kept = Preferences::GetInt(playedKey);
    length = limitTime;
    Preferences::SetInt(runsKey, 1);
    onPeriod();
}

void TimeLimitTimerNew::Stop()
{
    isRunning = false;
    // Cleared before onPeriod, so that listeners find no time left from the old period.
    Keep(0);
    Preferences::SetInt(runsKey, 0);
    onPeriod();
}

void TimeLimitTimerNew::Keep(double seconds)
{
    // kept stands for what is stored, which saves writing the same value again. Fractions are cut
    // off: 754.8 is stored as 754.
    if (kept != seconds)
        Preferences::SetInt(playedKey, int(seconds));
    played = kept = seconds;
}

// With a length of 600, 599.4 played leaves 1, and 600.3 leaves 0.
int TimeLimitTimerNew::Left() const { return isRunning ? std::max(length - int(played), 0) : 0; }

void TimeLimitTimerNew::Update()
{
    HOTFIX();
    constexpr double keepsEvery = 30;
    // looked moves on even when the next line returns, so time spent idle or at bedtime isn't
    // counted later. After an hour's sleep of the device, just one second is added.
    const double passed = std::min(Clock::real - std::exchange(looked, Clock::real), looksEvery);
    if ((!isRunning && !isLocked) || IsBedtime())
        return;
    if (isRunning && hasFocus) {
        played += passed; // What is longer, the device has slept: that is no time of play.
        if (played >= kept + keepsEvery)
            Keep(played);
    }
    // Comes before the limit is checked: if the day changes just as time runs out, the count
    // begins anew and nothing is locked.
    if (!LookAtDay())
        return;
    if (isRunning && played >= length)
        TimerEndAction();
    // Another day opens the lock when somebody is there, not at midnight: what it holds still would wake the house.
    const bool isThere = std::exchange(hasCome, false) || !InputUtils::AreAtRest();
    // Dates are compared as text. The lock opens only if the day last seen is later than the one
    // it was set on.
    if (isLocked && isThere && Preferences::GetText(lockedKey) < Preferences::GetText(dayKey))
        Unlock();
    if (isLocked)
        HoldLock();
}

// The rest room's sleep clock runs, or has ended: it stays dark and quiet.
bool TimeLimitTimerNew::IsBedtime()
{
    if (EternalAppObject::Instance->rootCanvas->Child("Night"))
        return true;
    const Ref<RestRootNode> room = NodeManager::GetNode<RestRootNode>();
    const Ref<RestClock> clock = room ? room->object->FindBelow<RestClock>(Object::WithHidden) : nullptr;
    return clock && clock->IsStartClock;
}

// Another day begins anew. Only a later one does, by the server's clock where that is known: a child can change the
// device's. False: the server has not told yet.
bool TimeLimitTimerNew::LookAtDay()
{
    constexpr double patience = 5;
    const bool isKnown = ServerTimeManager::IsKnown();
    // With a network, the server gets five seconds from the timer's creation to tell its time.
    // Without one, the device's clock is used at once.
    if (!isKnown && MiscUtils::IsNetworkConnecting() && Clock::real < since + patience)
        return false;
    const std::string today = TextOf(isKnown ? ServerTimeManager::Now() : Now()).substr(0, 10);
    const std::string day = Preferences::GetText(dayKey, Preferences::GetText(lockedKey));
    // An earlier day by the device's clock changes nothing. By the server's clock it corrects the
    // stored day, but the played time stays.
    if (today == day || (today < day && !isKnown))
        return true;
    Preferences::SetText(dayKey, today);
    if (today < day) // The device was ahead.
        return true;
    Keep(0);
    return true;
}

// ---- The lock ----

void TimeLimitTimerNew::TimerEndAction()
{
    HOTFIX();
    // Stop clears the played time, so the period after the lock has its full length.
    Stop();
    isLocked = true;
    // LookAtDay has just brought the stored day up to date, so the lock can't open again on the
    // same day.
    Preferences::SetText(lockedKey, Preferences::GetText(dayKey));
}

// Others open over it: the lock comes back on top.
void TimeLimitTimerNew::HoldLock()
{
    // Without a page there is nothing to lock yet; the next look tries again.
    if (!PageManager::Instance || !PageManager::Instance->currentPage)
        return;
    const Ref<TimeLimitNode> lock = NodeManager::GetNode<TimeLimitNode>();
    if (!lock) {
        NodeManager::OpenNode<TimeLimitNode>();
        return;
    }
    const Ref<Object> pages = lock->object->Parent();
    const Ref<ParentsVerifyNode> gate = NodeManager::GetNode<ParentsVerifyNode>();
    // While parents turn the ring, the lock must stay below it, or it would cover the way out.
    const bool isOpening = gate && gate->object->Parent() == pages;
    if (!isOpening && lock->object->Index() != pages->ChildCount() - 1)
        lock->object->SetIndex(-1);
}

void TimeLimitTimerNew::Unlock()
{
    HOTFIX();
    // Cleared before the node closes, or HoldLock would open it again; the key goes too, or a
    // restart would lock once more.
    isLocked = false;
    Preferences::Delete(lockedKey);
    NodeManager::CloseNode<TimeLimitNode>();
    InitTimeStart(Limit());
}

// ---- The wheel ----

void SelectTimeLimitPanl::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(confirmBtn, "ButtonClick")->onClick.Set(this, [this](Ref<Object>) { ConfirmBtnClick(); });
    scrollRectChildCenter->onItemChanged.Add<&SelectTimeLimitPanl::ItemChanged>(this);
}

void SelectTimeLimitPanl::Open()
{
    HOTFIX();
    Node::Open();
    Layout::Now(object);
    const std::string minutes = std::to_string(TimeLimitTimerNew::Limit() / 60);
    // A limit of 1500 seconds centres the entry "25". A limit without an entry falls back to "0",
    // which the wheel therefore needs.
    scrollRectChildCenter->SetCenter(contet->Child(minutes) ? minutes : "0");
}

void SelectTimeLimitPanl::IntoOutLine()
{
    HOTFIX();
    Open();
}

void SelectTimeLimitPanl::ItemChanged(Ref<Object> entry, float away)
{
    HOTFIX(entry, away);
    // The centred entry is opaque, one at 0.4 has 0.6, and from 0.7 on all stay at 0.3.
    entry->Find<Group>()->SetOpacity(std::max(1 - away, 0.3f));
}

void SelectTimeLimitPanl::ConfirmBtnClick()
{
    HOTFIX();
    const Ref<Object> chosen = scrollRectChildCenter->currentCenter;
    if (!chosen)
        return;
    // Entries must be named with a number of minutes: "25" becomes 1500 seconds, and std::stoi
    // throws on other text.
    TimeLimitTimerNew::SetLimit(std::stoi(chosen->name) * 60);
    TipManager::OpenTip(TipType::SimpleTip, "30012000590");
    Close(true);
}

// ---- The lock ----

void TimeLimitNode::Init()
{
    HOTFIX();
    Node::Init();
    UiEventListener::Get(parentVerifyBtn, "ButtonClick")->onClick.Set(this, [](Ref<Object>) {
        ParentsVerifyNode::Open(ParentsVerifyType::timeLimitVerify);
    });
    UiEventListener::Get(exitAppBtn, "ButtonClick")->onClick.Set(this, [](Ref<Object>) {
        TipManager::OpenTip(
            TipType::ChooseTip, "30013000270", 0, [] { EternalAppObject::Instance->Quit(); }, nullptr);
    });
    Scene::onFocus.Add(this, [this](bool has) {
        if (has)
            SetTimeCutDown(true);
    });
}

void TimeLimitNode::LayOver(Ref<Node> node)
{
    HOTFIX_STATIC(node);
    FrameworkNecessaryUtils::AttachAndReset(node->object, PageManager::Instance->object);
}

void TimeLimitNode::Open()
{
    HOTFIX();
    constexpr float soon = 0.5f;
    LayOver(this);
    Node::Open();
    // Both have to be asked before KeepStill, which pauses the music; Close decides by them what
    // plays again.
    hadMusic = AudioManager::Instance()->IsPlayingMusic();
    hadOwnMusic = BackgroundPlayer().IsPlaying();
    KeepStill();
    Screen::SetSleeps(true); // The child puts the tablet away.
    AudioManager::PlayCommon("TimeIsUp");
    AfterReal(soon, [this] { SetTimeCutDown(false); });
}

void TimeLimitNode::IntoOutLine()
{
    HOTFIX();
    Open();
}

void TimeLimitNode::SetTimeCutDown(bool isFocus) { HOTFIX(isFocus); }

void TimeLimitNode::Update()
{
    HOTFIX();
    // Repeated at each update, since a page may start something new or another page may take its
    // place.
    KeepStill();
}

// Time alone is not enough: what is heard goes on without it. Another page may have come, too.
void TimeLimitNode::KeepStill()
{
    if (IsClosing() || !PageManager::Instance->currentPage)
        return;
    const Ref<Object> page = PageManager::Instance->currentPage->object;
    Scene::Hold(page);
    const auto pause = [&page]<class T>(std::vector<Ref<T>>& paused) {
        // Only what is playing gets paused and remembered, so Close doesn't start what the page
        // itself had paused.
        for (const Ref<T>& one : page->FindAllBelow<T>())
            if (one->IsPlaying()) {
                one->Pause();
                paused.push_back(one);
            }
    };
    pause(films);
    pause(sounds);
    if (AudioManager::Instance()->IsPlayingMusic())
        AudioManager::Instance()->PauseMusic();
    if (BackgroundPlayer().IsPlaying())
        NativeMusicTools::PauseMusic();
}

void TimeLimitNode::Close(bool isActiveClose)
{
    HOTFIX(isActiveClose);
    // A second call must not start the films and sounds again.
    if (IsGone() || IsClosing())
        return;
    if (hadMusic)
        AudioManager::Instance()->ResumeMusic();
    Node::Close(isActiveClose);
    Scene::Hold(nullptr);
    EternalAppObject::Instance->KeepAwake();
    // A film or sound may have gone with its page while the lock was open.
    for (const Ref<Film>& film : films)
        if (film)
            film->Play();
    for (const Ref<Sound>& sound : sounds)
        if (sound)
            sound->Resume();
    // Music that was silent when the lock opened stays silent, whatever was started in between.
    if (!hadMusic)
        AudioManager::Instance()->PauseMusic();
    if (hadOwnMusic)
        NativeMusicTools::ContinuePlay();
}
