#include "net/MessageProcessor.h"
#include "framework/LoadingPnl.h"
#include "framework/TipManager.h"
#include "net/OfflineManager.h"
#include "net/Outbox.h"
#include "net/ServerTimeManager.h"
#include "net/SocketClient.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "utils/LogUtils.h"
#include "utils/MiscUtils.h"

using namespace protocol;

Msg_C2S MessageProcessor::Request(ProtoId protoId)
{
    Msg_C2S msg;
    msg.set_protoid(protoId);
    return msg;
}

void MessageProcessor::SendHttpMessage(const Msg_C2S& msg, bool isPrevent, float delayLoadingTime)
{
    if (isPrevent && MiscUtils::IsNetworkConnecting())
        LoadingPnl::OpenLoadingPnl("", delayLoadingTime);
    if (msg.protoid() == REPORT_GAME_SETTLE_C2S)
        OfflineManager::Instance()->SendSafely("Settle", msg);
    else
        Outbox::Instance()->Add(msg);
}

void MessageProcessor::SendHttpMessage(ProtoId protoId, bool isPrevent, float delayLoadingTime)
{
    SendHttpMessage(Request(protoId), isPrevent, delayLoadingTime);
}

void MessageProcessor::SendMessage(const Msg_C2S& msg, bool isPrevent, float delayLoadingTime)
{
    if (const Ref<SocketClient> client = SocketClient::GetSocketClient())
        client->AddSendMessageQueue(msg, isPrevent, delayLoadingTime);
}

void MessageProcessor::SendMessage(ProtoId protoId, bool isPrevent, float delayLoadingTime)
{
    SendMessage(Request(protoId), isPrevent, delayLoadingTime);
}

static void Wait(Ref<Thing> owner, const Msg_C2S& question, MessageEventPoolManager::Callback answered,
    std::function<void()> lost, int tries, Ref<Object> sign)
{
    Outbox::Instance()->Ask(question,
        { .freed =
                [sign] {
                    if (sign)
                        sign->Destroy();
                },
            .answered =
                [owner, answered = std::move(answered)](const Msg_S2C& answer) {
                    if (owner && answered)
                        answered(answer);
                },
            .lost =
                [owner, lost = std::move(lost)] {
                    if (owner)
                        lost();
                },
            .tries = tries });
}

void MessageProcessor::Await(
    Ref<Thing> owner, const Msg_C2S& question, MessageEventPoolManager::Callback answered, std::function<void()> lost)
{
    if (!lost)
        lost = [] { TipManager::OpenTip(TipType::SimpleTip, "TRY_AGAIN"); };
    Wait(owner, question, std::move(answered), std::move(lost), 2, LoadingPnl::OnButton());
}

void MessageProcessor::AwaitQuietly(
    Ref<Thing> owner, const Msg_C2S& question, MessageEventPoolManager::Callback answered, std::function<void()> lost)
{
    Wait(owner, question, std::move(answered), std::move(lost), 2, nullptr);
}

void MessageProcessor::AwaitOnce(
    Ref<Thing> owner, const Msg_C2S& deed, MessageEventPoolManager::Callback answered, std::function<void()> lost)
{
    Wait(owner, deed, std::move(answered), std::move(lost), 1, LoadingPnl::OnButton());
}

// ---- Questions with an answer of their own ----

template <class Answer> static void Ask(Ref<Thing> owner, const Msg_C2S& question,
    const Answer& (Msg_S2C::*body)() const, MessageProcessor::Callback<Answer> callback)
{
    MessageEventPoolManager::AddOneShot(
        owner, ProtoId(AnswerOf(question.protoid())), [body, callback = std::move(callback)](const Msg_S2C& msg) {
            if (callback)
                callback((msg.*body)());
        });
    MessageProcessor::SendHttpMessage(question);
}

void MessageProcessor::RequestUserReport(Ref<Thing> owner, int day, Callback<RequestUserReport_S2C> callback)
{
    Msg_C2S msg = Request(REQUEST_USER_REPORT_C2S);
    msg.mutable_requestuserreport()->set_days(day);
    Ask(owner, msg, &Msg_S2C::requestuserreport, std::move(callback));
}

void MessageProcessor::RequestGameList(Ref<Thing> owner, Callback<RequestGameList_S2C> callback)
{
    Ask(owner, Request(REQUEST_GAME_LIST_C2S), &Msg_S2C::requestgamelist, std::move(callback));
}

void MessageProcessor::RequestServerTime(Ref<Thing> owner, Callback<RequestServerTime_S2C> callback)
{
    Msg_C2S msg = Request(REQUEST_SERVER_TIME_C2S);
    msg.mutable_requestservertime();
    Ask(owner, msg, &Msg_S2C::requestservertime, std::move(callback));
}

void MessageProcessor::ReportUserTaskDifficulty(int days, TaskDifficulty taskDifficulty)
{
    Msg_C2S msg = Request(REPORT_USER_TASK_DIFFICULTY_C2S);
    msg.mutable_reportusertaskdifficulty()->set_days(days);
    msg.mutable_reportusertaskdifficulty()->set_taskdifficulty(taskDifficulty);
    SendHttpMessage(msg);
}

void MessageProcessor::AnalysisMessage(const Msg_S2C& msg)
{
    try {
        if (msg.has_requestservertime())
            ServerTimeManager::Set(msg.requestservertime().time());
        MessageEventPoolManager::ExecuteTargetListener(msg);
    } catch (const std::exception& error) {
        LogUtils::LogError(error.what(), true);
    }
}
