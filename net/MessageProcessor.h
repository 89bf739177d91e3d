#pragma once
#include "net/MessageEventPoolManager.h"
#include "stage/Event.h"

namespace protocol {
class CommonResult_S2C;
class Msg_C2S;
class RequestGameList_S2C;
class RequestServerTime_S2C;
class RequestUserReport_S2C;
enum TaskDifficulty : int;
}

// The way of every request to the server, and of every answer to whoever waits for it.
//
//     protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_GAME_LEVEL_RECORD_C2S);
//     msg.mutable_requestgamelevelrecord()->set_gameid(1);
//     MessageProcessor::SendHttpMessage(msg);
//
// A game's result is kept on the device until the server has it, however the way there ends.
struct MessageProcessor {
    static protocol::Msg_C2S Request(protocol::ProtoId protoId); // to be filled and sent

    // isPrevent: the loading panel keeps the child from tapping on; it shows itself after delayLoadingTime.
    static void SendHttpMessage(const protocol::Msg_C2S& msg, bool isPrevent = false, float delayLoadingTime = 0.5f);
    static void SendHttpMessage(protocol::ProtoId protoId, bool isPrevent = false, float delayLoadingTime = 0.5f);
    static void SendMessage(const protocol::Msg_C2S& msg, bool isPrevent = false, float delayLoadingTime = 0.5f); // TCP
    static void SendMessage(protocol::ProtoId protoId, bool isPrevent = false, float delayLoadingTime = 0.5f);

    // What a person waits for. The button that was tapped takes no second tap, and shows it when it takes longer. What
    // gets lost is asked again; after 2.5 s without an answer `lost` goes on without it (or some words ask to try once
    // more). `answered` hears the answer also when it comes later than that. A refusal is told as everywhere.
    static void Await(Ref<Thing> owner, const protocol::Msg_C2S& question, MessageEventPoolManager::Callback answered,
        std::function<void()> lost = nullptr);
    // The same for a screen that shows by itself that it waits.
    static void AwaitQuietly(Ref<Thing> owner, const protocol::Msg_C2S& question,
        MessageEventPoolManager::Callback answered, std::function<void()> lost);
    // The same for what must not be done twice, such as a purchase: it is sent once, and `lost` finds out what became
    // of it.
    static void AwaitOnce(Ref<Thing> owner, const protocol::Msg_C2S& deed, MessageEventPoolManager::Callback answered,
        std::function<void()> lost);

    // Questions whose answer goes to whoever asked, while `owner` lives. Of two at once only the first is answered.
    template <class Answer> using Callback = std::function<void(const Answer&)>;
    static void RequestUserReport(Ref<Thing> owner, int day, Callback<protocol::RequestUserReport_S2C> callback);
    static void RequestGameList(Ref<Thing> owner, Callback<protocol::RequestGameList_S2C> callback);
    static void RequestServerTime(Ref<Thing> owner, Callback<protocol::RequestServerTime_S2C> callback);
    static void ReportUserTaskDifficulty(int days, protocol::TaskDifficulty taskDifficulty);

    static void AnalysisMessage(const protocol::Msg_S2C& msg); // what arrived, from wherever

    // ---- What is handled alike wherever the user is (CommonResults.cpp) ----

    static void CommonMessageEventBind(); // The first request does it, too.

    // What a screen does with the common result of a request: its own .cpp fills it in. The server's objection was
    // shown before where there is one.
    //     static const MessageProcessor::Result signedIn { protocol::REQUEST_USER_SIGNIN_C2S, [](auto& result) { … } };
    struct Result {
        using Handler = std::function<void(const protocol::CommonResult_S2C&)>;
        // Lower turns come first: the user's data before the screens that show them.
        Result(protocol::ProtoId request, Handler handler, int turn = 0);
    };
    // The same for an answer or a push that several screens hear: 10004, 10011, 10026, 10037, 10074, 10103, 10399
    struct Heard {
        Heard(protocol::ProtoId answer, MessageEventPoolManager::Callback handler, int turn = 0);
    };
    // A request that got no answer, since there is no network or something broke on the way. A screen that shows
    // that it waits listens here.
    static inline Event<protocol::ProtoId> onLost;
    static inline std::function<void()> onSignedInElsewhere; // before the login page opens

    static void ErrorAction(const protocol::CommonResult_S2C& result); // what happens where nothing else is said
};
