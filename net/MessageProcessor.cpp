/*
 * Sends messages to the server and spreads what arrives. Questions go through Await, which turns
 * the chosen Asking into the options of Outbox, and the typed requests build on it through Ask;
 * SendMessage uses the socket instead. Arrivals pass through Distribute, first to the listener
 * pool, then to the handlers registered by Arrival, and last to open screens. Handlers are kept
 * for the whole program, screens for one run.
 */
#include "net/MessageProcessor.h"
#include "net/OfflineManager.h"
#include "net/Outbox.h"
#include "net/ServerTimeManager.h"
#include "net/Signs.h"
#include "net/SocketClient.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/PerRun.h"
#include "stage/Scene.h"
#include "stage/Script.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"
#include <map>

using namespace protocol;

Msg_C2S MessageProcessor::Request(ProtoId protoId)
{
    Msg_C2S msg;
    msg.set_protoid(protoId);
    constexpr ProtoId withEmptyBody[] = { REQUEST_SERVER_TIME_C2S, REQUEST_USER_DATE_TRAINING_STATUS_C2S,
        REQUEST_USER_BLIND_BOXES_TASK_LIST_C2S }; // The others that say nothing travel as an id alone.
    if (std::ranges::find(withEmptyBody, protoId) != std::end(withEmptyBody))
        AddBody(msg, protoId);
    return msg;
}

// Their answers are for whoever shows them, not for who asked.
constexpr ProtoId forAll[] = { REQUEST_USER_INFO_C2S, REQUEST_REFRESH_CLIENT_CACHE_C2S, REQUEST_PAGE_STATUS_C2S,
    REQUEST_USER_ACTION_C2S, REQUEST_TRAINING_REMINDER_C2S, REQUEST_SERVER_TIME_C2S };

void MessageProcessor::SendHttpMessage(const Msg_C2S& msg, bool isPrevent, float delayLoadingTime)
{
    HOTFIX_STATIC(msg, isPrevent, delayLoadingTime);
    if (isPrevent && MiscUtils::IsNetworkConnecting())
        Signs::cover(delayLoadingTime);
    // A settlement goes to OfflineManager under a key of its own. The questions in forAll wait
    // without a callback, owned by the scene's root, so that the wait does not hang on the screen
    // that sent them. The rest is handed to Outbox as it is.
    if (msg.protoid() == REPORT_GAME_SETTLE_C2S)
        OfflineManager::Instance()->SendSafely("Settle", msg);
    else if (std::ranges::count(forAll, msg.protoid()))
        Await(Scene::Root(), msg, nullptr, nullptr, { .how = Asking::UntilAnswered });
    else
        Outbox::Instance()->Add(msg);
}

void MessageProcessor::SendHttpMessage(ProtoId protoId, bool isPrevent, float delayLoadingTime)
{
    HOTFIX_STATIC(protoId, isPrevent, delayLoadingTime);
    SendHttpMessage(Request(protoId), isPrevent, delayLoadingTime);
}

void MessageProcessor::SendMessage(const Msg_C2S& msg, bool isPrevent, float delayLoadingTime)
{
    HOTFIX_STATIC(msg, isPrevent, delayLoadingTime);
    // Without a client the message is neither kept nor reported.
    if (const Ref<SocketClient> client = SocketClient::GetSocketClient())
        client->AddSendMessageQueue(msg, isPrevent, delayLoadingTime);
}

void MessageProcessor::SendMessage(ProtoId protoId, bool isPrevent, float delayLoadingTime)
{
    HOTFIX_STATIC(protoId, isPrevent, delayLoadingTime);
    SendMessage(Request(protoId), isPrevent, delayLoadingTime);
}

void MessageProcessor::Await(Ref<Thing> owner, const Msg_C2S& question, MessageEventPoolManager::Callback answered,
    std::function<void()> lost, Asking asking)
{
    // InTurn and UntilAnswered count as unwatched: they get no default notice when the answer is
    // lost, and a single try.
    const bool isWatched = asking.how != Asking::InTurn && asking.how != Asking::UntilAnswered;
    // A function from the caller takes precedence over the notice.
    if (!lost && isWatched)
        lost = [] { Signs::tryAgain(); };
    const bool hasSign = asking.how == Asking::OnButton || asking.how == Asking::Once;
    // OnButton, for example, gives a sign and 2 tries, Once a sign and 1 try. InTurn has no sign,
    // 1 try and isPatient; UntilAnswered has no sign, 1 try and isPersistent. The sign is made
    // right here, when the capture is initialised, and not when freed is called.
    Outbox::Instance()->Ask(question,
        { .owner = owner,
            .freed =
                [sign = hasSign ? Signs::onButton() : nullptr] {
                    // Null for the ways of asking that have no sign.
                    if (sign)
                        sign->Destroy();
                },
            .answered = std::move(answered),
            .lost = std::move(lost),
            .refused = std::move(asking.refused),
            .tries = asking.how == Asking::Once || !isWatched ? 1 : 2,
            .isPatient = asking.how == Asking::InTurn,
            .isPersistent = asking.how == Asking::UntilAnswered,
            .isForAll = asking.isForAll });
}

void MessageProcessor::StopWaiting(Ref<Thing> owner, ProtoId question)
{
    Outbox::Instance()->StopWaiting(owner, question);
}

// ---- Questions with an answer of their own ----

template <class Answer> static void Ask(Ref<Thing> owner, const Msg_C2S& question,
    const Answer& (Msg_S2C::*body)() const, MessageProcessor::Callback<Answer> callback)
{
    // body points to a getter such as &Msg_S2C::requestgamelist, so the callback receives just its
    // part of the answer. The null for lost stays null, since UntilAnswered is unwatched.
    MessageProcessor::Await(owner, question,
        [body, callback = std::move(callback)](const Msg_S2C& msg) {
            // The callback may be left out; calling an empty std::function would throw.
            if (callback)
                callback((msg.*body)());
        },
        nullptr, { .how = Asking::UntilAnswered });
}

void MessageProcessor::RequestUserReport(Ref<Thing> owner, int day, Callback<RequestUserReport_S2C> callback)
{
    HOTFIX_STATIC(owner, day, callback);
    Msg_C2S msg = Request(REQUEST_USER_REPORT_C2S);
    msg.mutable_requestuserreport()->set_days(day);
    Ask(owner, msg, &Msg_S2C::requestuserreport, std::move(callback));
}

void MessageProcessor::RequestGameList(Ref<Thing> owner, Callback<RequestGameList_S2C> callback)
{
    HOTFIX_STATIC(owner, callback);
    Ask(owner, Request(REQUEST_GAME_LIST_C2S), &Msg_S2C::requestgamelist, std::move(callback));
}

void MessageProcessor::RequestServerTime(Ref<Thing> owner, Callback<RequestServerTime_S2C> callback)
{
    HOTFIX_STATIC(owner, callback);
    Msg_C2S msg = Request(REQUEST_SERVER_TIME_C2S);
    // In protobuf the mutable_ call alone marks a body as present, even with no field set. One
    // that is already there is kept.
    msg.mutable_requestservertime();
    Ask(owner, msg, &Msg_S2C::requestservertime, std::move(callback));
}

void MessageProcessor::ReportUserTaskDifficulty(int days, TaskDifficulty taskDifficulty)
{
    HOTFIX_STATIC(days, taskDifficulty);
    Msg_C2S msg = Request(REPORT_USER_TASK_DIFFICULTY_C2S);
    msg.mutable_reportusertaskdifficulty()->set_days(days);
    msg.mutable_reportusertaskdifficulty()->set_taskdifficulty(taskDifficulty);
    // The key holds the days, such as TaskDifficulty3 for 3, so reports for different days do not
    // share one. A difficulty of zero goes the ordinary way.
    if (taskDifficulty) // The parents were thanked for it.
        OfflineManager::Instance()->SendSafely("TaskDifficulty" + std::to_string(days), msg);
    else
        SendHttpMessage(msg);
}

// ---- What arrives ----

// By id and turn. Filled while the program is loaded, so they outlive every run.
static auto& Hearers()
{
    // Made at the first call, so it exists whichever source file registers first while the program
    // loads. The order is by id, then turn, and equal pairs keep the order in which they were
    // added.
    static std::multimap<std::pair<int, int>, MessageEventPoolManager::Callback> hearers;
    return hearers;
}

MessageProcessor::Arrival::Arrival(ProtoId answer, MessageEventPoolManager::Callback handler, int turn)
{
    // The entry stays when the Arrival itself ends, so the handler must not hold on to anything
    // that ends with a run.
    Hearers().emplace(std::pair(int(answer), turn), std::move(handler));
}

// ---- What open screens show ----

namespace {
// A screen need not sign off: once it has ended, its Ref tests as false and the entry is passed
// over.
struct Listening {
    Ref<Thing> screen;
    MessageProcessor::Hearing heard;
};
}
static PerRun<std::map<int, std::vector<Listening>>> screens; // by answer

void MessageProcessor::Hear(Ref<Thing> screen, ProtoId answer, Hearing heard)
{
    std::vector<Listening>& all = (*screens)[answer];
    // A screen has one entry for an answer: hearing it again replaces the function and moves the
    // screen to the end. Entries of ended screens are swept out here as well.
    std::erase_if(all, [&](const Listening& one) { return !one.screen || one.screen == screen; });
    all.push_back({ screen, std::move(heard) });
}

static void TellScreens(const Msg_S2C& answer, const Msg_C2S& question)
{
    const auto found = screens->find(answer.protoid());
    if (found == screens->end())
        return;
    // The loop runs over a copy, as a call to Hear from a listener may move or erase the entries.
    // A screen added meanwhile does not get this answer.
    for (const Listening& one : std::vector(found->second)) // Who hears it may open further screens.
        try {
            // Tested just before its turn, because a screen told earlier may have ended this one.
            if (one.screen)
                one.heard(answer, question);
        } catch (...) { // One that fails does not keep the others from hearing.
            LogCaught(one.screen.Raw());
        }
}

// For messages that answer no question: the screens get an empty one, and they are told, as nobody
// has taken the message.
void MessageProcessor::AnalysisMessage(const Msg_S2C& msg) { Distribute(msg, {}, false); }

void MessageProcessor::Distribute(const Msg_S2C& msg, const Msg_C2S& question, bool isTaken)
{
    try {
        // Set before anyone is told, so that listeners already work with the new time.
        if (msg.has_requestservertime())
            ServerTimeManager::Set(msg.requestservertime().time());
        MessageEventPoolManager::ExecuteTargetListener(msg);
        // The turn is part of the key, so the id is compared by hand. Of the entries (7, 0) and
        // (7, 1) the first is called first.
        for (const auto& [key, hear] : Hearers())
            if (key.first == msg.protoid())
                hear(msg);
    } catch (const std::exception& error) {
        // What throws above keeps the handlers after it from hearing, but the screens are still
        // told below.
        LogUtils::LogError(error.what(), true);
    }
    // An answer that its asker has taken reaches the listener and the handlers above, but not the
    // screens.
    if (!isTaken)
        TellScreens(msg, question);
}

CALLS(MessageProcessor::CommonMessageEventBind, MessageProcessor::ErrorAction, MessageProcessor::Await,
    MessageProcessor::StopWaiting, MessageProcessor::RequestUserReport, MessageProcessor::RequestGameList,
    MessageProcessor::RequestServerTime, MessageProcessor::ReportUserTaskDifficulty)
