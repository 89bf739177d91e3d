/*
 * Counts the seconds a child spends in games and, once they reach the parents' limit, locks the
 * app for limitTime seconds. Init reads the kept values and then asks the server for its own. From
 * there Update drives both ends: TimerEndAction begins a lock when none holds and lifts the one
 * that does. A limit reached during a game only sets isRestrictState, and GameOver turns that into
 * the real lock. KeepStart, KeepLimit and KeepPlayed write the member and Preferences together, so
 * that a lock outlives a restart.
 */
#include "for-modules/TimeLimitTimer.h"
#include "framework/NodeManager.h"
#include "framework/RuntimeTool.h"
#include "framework/TipManager.h"
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "pages/parents/ParentsControlNode.h"
#include "pages/parents/TimeLimit.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "stage/TheOnly.h"
#include "utils/Dates.h"
#include "utils/LogUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <fmt/format.h>

COMPONENT(TimeLimitTimer, Component)

using namespace protocol;

static const HotModule::Word instance { "TimeLimitTimer.Instance", TimeLimitTimer::Instance };

// The keys end in the id of the signed-in user, so that children who share a device keep separate
// counts. They are built anew at each call.
static std::string PlayedKey() { return "addGameTime" + *Session::userId; }
static std::string StartKey() { return "limitStartTime" + *Session::userId; }
static std::string LimitKey() { return "usersetlimitTime" + *Session::userId; }

static int64_t Milliseconds() { return MiscUtils::GetMillisecondsTimeStampByDateTime(Now()); }

Ref<TimeLimitTimer> TimeLimitTimer::Instance() { return TheOnly<TimeLimitTimer>(); }

void TimeLimitTimer::Created()
{
    Scene::onFocus.Add<&TimeLimitTimer::OnFocus>(this);
    RuntimeTool::onExitLogin.Add<&TimeLimitTimer::Release>(this); // The next child has a limit of its own.
    MessageProcessor::Hear<&TimeLimitTimer::ResponseRestrictStartPoint>(this, REQUEST_APP_PLAY_TIME_LIMIT_S2C);
    MessageProcessor::Hear<&TimeLimitTimer::ResponseTimeLimitSettingResult>(this, REQUEST_TIME_LIMIT_SETTING_S2C);
}

void TimeLimitTimer::Init()
{
    HOTFIX();
    isInit = true;
    userSetLimitTime = Preferences::GetInt(LimitKey(), -1);
    played = Preferences::GetInt(PlayedKey());
    RefreshRestrictState();
    RequestMessage(); // after a lock that is over was reported, or its answers would bring it back
}

// What was kept stays in Preferences for the next Init. Only the component and its flags go with
// the object.
void TimeLimitTimer::Release()
{
    HOTFIX();
    object->Destroy();
}

void TimeLimitTimer::RequestMessage()
{
    HOTFIX();
    const auto ask = [this](ProtoId question, MessageEventPoolManager::Callback answered) {
        const Msg_C2S msg = MessageProcessor::Request(question);
        MessageProcessor::Await(this, msg, std::move(answered), nullptr, { .how = Asking::InTurn });
    };
    ask(REQUEST_APP_PLAY_TIME_LIMIT_C2S, [this](const Msg_S2C& answer) { ResponseRestrictStartPoint(answer); });
    ask(REQUEST_TIME_LIMIT_SETTING_C2S, [this](const Msg_S2C& answer) { ResponseTimeLimitSettingResult(answer); });
}

// Only the start is stored here. isRestrictState follows when RefreshRestrictState next reads it,
// for instance when the app regains focus.
void TimeLimitTimer::ResponseRestrictStartPoint(const Msg_S2C& answer)
{
    HOTFIX(answer);
    if (!isRestrictState) // The server may not have heard of a lock that holds here.
        KeepStart(answer.requestappplaytimelimit().time());
}

void TimeLimitTimer::ResponseTimeLimitSettingResult(const Msg_S2C& answer)
{
    HOTFIX(answer);
    KeepLimit(answer.requesttimelimitsetting().time());
}

void TimeLimitTimer::OnFocus(bool has)
{
    isFocus = has;
    // During a game a lock may be waiting for the game's end with no start stored yet, and reading
    // Preferences then would clear its flag.
    if (isInit && has && !isGamePlaying)
        RefreshRestrictState();
}

// ---- What is kept ----

void TimeLimitTimer::KeepStart(int64_t startTime)
{
    limitStartTime = startTime;
    // Memory may hold -1, but the stored text is then 0. RefreshRestrictState takes both as no
    // lock, since it asks for a start above 0.
    Preferences::SetText(StartKey(), std::to_string(startTime < 0 ? 0 : startTime));
}

void TimeLimitTimer::KeepLimit(int seconds)
{
    userSetLimitTime = seconds;
    Preferences::SetInt(LimitKey(), seconds);
}

void TimeLimitTimer::KeepPlayed(double seconds)
{
    played = seconds;
    // The fraction is cut off in Preferences but stays in memory: 12.9 seconds are stored as 12.
    // This happens when a game or a lock ends, not in each frame.
    Preferences::SetInt(PlayedKey(), int(seconds));
}

void TimeLimitTimer::ReportAppPlayTimeLimitC2S(int64_t startTime)
{
    HOTFIX(startTime);
    // Kept before the check for a connection, so that a lock begun offline still holds on this
    // device.
    KeepStart(startTime);
    if (OfflineManager::Instance()->IsOffline())
        return;
    Msg_C2S msg = MessageProcessor::Request(REPORT_APP_PLAY_TIME_LIMIT_C2S);
    msg.mutable_reportappplaytimelimit()->set_time(startTime);
    MessageProcessor::SendHttpMessage(msg);
}

void TimeLimitTimer::ReportTimeLimitSettingC2S(int seconds)
{
    HOTFIX(seconds);
    KeepLimit(seconds);
    Msg_C2S msg = MessageProcessor::Request(REPORT_TIME_LIMIT_SETTING_C2S);
    msg.mutable_reporttimelimitsetting()->set_time(seconds);
    MessageProcessor::SendHttpMessage(msg);
}

// The server's result for a reported limit. CancelRestrict reports one too, so the tip is shown
// only while the picker or the parents' settings are open.
static void OnLimitSet(const CommonResult_S2C& result)
{
    const Ref<SelectTimeLimitPanl> picker = NodeManager::GetNode<SelectTimeLimitPanl>();
    if (!result.success() || (!picker && !NodeManager::GetNode<ParentsControlNode>()))
        return;
    if (picker)
        picker->Close(true);
    TipManager::OpenTip(TipType::SimpleTip, "30012000590");
}
static const MessageProcessor::Result limitSet { REPORT_TIME_LIMIT_SETTING_C2S, OnLimitSet };

// Below 0 the lock, its start and the played seconds all go. Any other limit leaves the played
// seconds alone: after 300 seconds in games, a new limit of 600 leaves 300 more.
void TimeLimitTimer::RefreshLimitTime(int seconds)
{
    HOTFIX(seconds);
    if (seconds < 0) {
        isRestrictState = false;
        NodeManager::CloseNode<TimeLimitNode>();
        ReportAppPlayTimeLimitC2S(-1);
        KeepPlayed(0);
    }
    KeepLimit(seconds);
}

// ---- Time in games ----

void TimeLimitTimer::GameStart()
{
    HOTFIX();
    // Without a limit, offline or under a lock the game is not counted, and GameOver then has
    // nothing to do.
    if (!isRestrictState && userSetLimitTime > 0 && !OfflineManager::Instance()->IsOffline())
        isGamePlaying = true;
}

void TimeLimitTimer::GameOver()
{
    HOTFIX();
    if (!isGamePlaying || !isFocus || OfflineManager::Instance()->IsOffline())
        return;
    // Cleared before RestrictGame, which returns at once while a game is running.
    isGamePlaying = false;
    KeepPlayed(played);
    if (isRestrictState)
        RestrictGame();
}

void TimeLimitTimer::Update()
{
    if (isGamePlaying && isFocus) {
        // Counting goes on after the limit is reached, but isRestrictState keeps TimerEndAction
        // from being called again in that game.
        played += Clock::step;
        if (played >= userSetLimitTime && !isRestrictState)
            TimerEndAction();
    } else if (isRestrictState && !isGamePlaying && IsOver()) {
        TimerEndAction();
    }
}

// Serves both ends of a lock, told apart by isRestrictState as it was before the call.
void TimeLimitTimer::TimerEndAction()
{
    HOTFIX();
    const auto text = [](bool value) { return value ? "True" : "False"; };
    WriteLog(LogKind::Error,
        fmt::format("时间到isRestrictState：{}  isGamePlaying:{}", text(isRestrictState), text(isGamePlaying)));
    if (isRestrictState)
        return CancelRestrict();
    isRestrictState = true;
    if (!isGamePlaying) // Else it is played to its end.
        RestrictGame();
}

// ---- For whoever looks for a fault ----

void TimeLimitTimer::TestLog()
{
    HOTFIX();
    const auto log = [](std::string_view name, auto value) { LogUtils::Log(fmt::format("{}：{}", name, value)); };
    log("isRestrictState", isRestrictState);
    log("isGamePlaying", isGamePlaying);
    // The names below come twice: first what memory holds, then what Preferences hold. For a lock
    // that is over these may be -1 and 0.
    log("limitStartTime", limitStartTime);
    log("userSetLimitTime", userSetLimitTime);
    log("addGameTime", Preferences::GetInt(PlayedKey()));
    log("limitStartTime", Preferences::GetText(StartKey()));
    log("usersetlimitTime", Preferences::GetInt(LimitKey(), -1));
}

// Each run arranges the next, so one call is enough. A second call would add a second line every
// five seconds.
void TimeLimitTimer::CountTImer()
{
    HOTFIX();
    constexpr float pause = 5;
    After(pause, [this] {
        const double locked = double(Milliseconds() - limitStartTime) / 1000;
        // Under a lock this is the seconds since it began, otherwise the seconds played. A lock
        // that still waits for the game's end counts as played.
        WriteLog(LogKind::Error, fmt::format("{:.0f}", isRestrictState && !isGamePlaying ? locked : played));
        CountTImer();
    });
}

// ---- The lock ----

bool TimeLimitTimer::IsOver() const { return Milliseconds() - limitStartTime >= limitTime * 1000; }

void TimeLimitTimer::RefreshRestrictState()
{
    HOTFIX();
    // Text without a number gives 0, which means no lock.
    limitStartTime = std::atoll(Preferences::GetText(StartKey()).c_str());
    isRestrictState = limitStartTime > 0;
    if (isRestrictState && IsOver())
        CancelRestrict();
    else if (isRestrictState)
        NodeManager::OpenNode<TimeLimitNode>();
}

// The half hour starts now, not when the limit was reached, so that the rest of the last game does
// not shorten it. The played seconds start again at 0.
void TimeLimitTimer::RestrictGame()
{
    HOTFIX();
    if (isGamePlaying)
        return;
    isRestrictState = true;
    ReportAppPlayTimeLimitC2S(Milliseconds());
    KeepPlayed(0);
    NodeManager::OpenNode<TimeLimitNode>();
}

void TimeLimitTimer::CancelRestrict()
{
    HOTFIX();
    if (!isInit)
        return;
    // This clears isRestrictState, so Update does not come back here in the next frame. It also
    // precedes the settings page, which is refreshed once the limit is gone.
    RefreshLimitTime(-1);
    if (const Ref<ParentsControlNode> settings = NodeManager::GetNode<ParentsControlNode>())
        settings->InitTimeLimitTxt();
    ReportAppPlayTimeLimitC2S(-1); // Once more: nobody waits for the answer.
    ReportTimeLimitSettingC2S(-1);
}
