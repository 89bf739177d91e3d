#pragma once
#include "net/MessageEventPoolManager.h"
#include "stage/Event.h"
#include "stage/Hook.h"

namespace protocol {
class CommonResult_S2C;
class Msg_C2S;
class RequestGameList_S2C;
class RequestServerTime_S2C;
class RequestUserReport_S2C;
enum TaskDifficulty : int;
}

struct Asking {
    enum How {
        OnButton, // The tapped button takes no second tap, and shows it when it takes longer.
        Quietly,  // The screen shows by itself that it waits.
        Once,   // as OnButton, for what must not be done twice, such as a purchase: `lost` finds out what became of it
        InTurn, // Nobody looks on: it is asked once, after the reports before it, and takes its time.
        UntilAnswered, // The screen asks by itself for what it shows: again and again, while `owner` lives. `lost`
                       // shows what is known until then, if anything is.
    };
    How how = OnButton;
    std::function<void(const protocol::CommonResult_S2C&)> refused {}; // The user knows why already.
    bool isForAll = false; // Open screens show the answer, too: a module has asked.
};

// The way of every request to the server, and of every answer to whoever waits for it.
//
//     protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_GAME_LEVEL_RECORD_C2S);
//     msg.mutable_requestgamelevelrecord()->set_gameid(1);
//     MessageProcessor::Await(this, msg, [this](const protocol::Msg_S2C& answer) { Show(answer); });
//
// A game's result is kept on the device until the server has it, however the way there ends.
struct MessageProcessor {
    static protocol::Msg_C2S Request(protocol::ProtoId protoId); // to be filled and sent

    // isPrevent: the loading panel keeps the child from tapping on; it shows itself after delayLoadingTime.
    static void SendHttpMessage(const protocol::Msg_C2S& msg, bool isPrevent = false, float delayLoadingTime = 0.5f);
    static void SendHttpMessage(protocol::ProtoId protoId, bool isPrevent = false, float delayLoadingTime = 0.5f);
    static void SendMessage(const protocol::Msg_C2S& msg, bool isPrevent = false, float delayLoadingTime = 0.5f); // TCP
    static void SendMessage(protocol::ProtoId protoId, bool isPrevent = false, float delayLoadingTime = 0.5f);

    // Asks, and hears the answer to this very question while `owner` lives. What a person waits for is asked again when
    // it gets lost; after 2.5 s without an answer `lost` goes on without it (or some words ask to try once more).
    // `answered` hears the answer also when it comes later than that. A refusal is told as everywhere.
    static void Await(Ref<Thing> owner, const protocol::Msg_C2S& question, MessageEventPoolManager::Callback answered,
        std::function<void()> lost = nullptr, Asking asking = {});
    // What an open screen shows, whoever has asked: it hears each answer to a question without a function of its own,
    // and to those of modules. The question tells what the answer leaves out, such as the day; it is empty when none
    // was asked.
    //     MessageProcessor::Hear<&BoxNode::SetTask>(this, protocol::REQUEST_USER_BLIND_BOXES_TASK_LIST_S2C);
    using Hearing = std::function<void(const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question)>;
    static void Hear(Ref<Thing> screen, protocol::ProtoId answer, Hearing heard);
    template <auto method, class T> static void Hear(T* screen, protocol::ProtoId answer)
    {
        Hear(screen, answer,
            [screen](const protocol::Msg_S2C& msg, const protocol::Msg_C2S&) { (screen->*method)(msg); });
    }

    // The user has turned to something else: what `owner` has asked of this kind so far is no longer for it.
    static void StopWaiting(Ref<Thing> owner, protocol::ProtoId question);

    template <class Answer> using Callback = std::function<void(const Answer&)>;
    static void RequestUserReport(Ref<Thing> owner, int day, Callback<protocol::RequestUserReport_S2C> callback);
    static void RequestGameList(Ref<Thing> owner, Callback<protocol::RequestGameList_S2C> callback);
    static void RequestServerTime(Ref<Thing> owner, Callback<protocol::RequestServerTime_S2C> callback);
    static void ReportUserTaskDifficulty(int days, protocol::TaskDifficulty taskDifficulty);

    static void AnalysisMessage(const protocol::Msg_S2C& msg); // what arrived, from wherever
    // isTaken: the question brought a function for it
    static void Distribute(const protocol::Msg_S2C& answer, const protocol::Msg_C2S& question, bool isTaken);

    // ---- What is handled alike wherever the user is (CommonMessages.cpp) ----

    static void CommonMessageEventBind(); // The first request does it, too.

    // What a screen does with the common result of a request: its own .cpp fills it in. The server's objection was
    // shown before where there is one.
    //     static const MessageProcessor::Result signedIn { protocol::REQUEST_USER_SIGNIN_C2S, [](auto& result) { … } };
    struct Result {
        using Handler = std::function<void(const protocol::CommonResult_S2C&)>;
        // Lower turns come first: the user's data before the screens that show them.
        Result(protocol::ProtoId request, Handler handler, int turn = 0);
    };
    // The same for what the server sends unasked, and for an answer that others hear than those who asked
    struct Arrival {
        Arrival(protocol::ProtoId answer, MessageEventPoolManager::Callback handler, int turn = 0);
    };
    static inline Hook<void()> onSignedInElsewhere; // before the login page opens

    static inline Hook<void(const protocol::CommonResult_S2C&)> showResult;  // in words, if it needs any
    static inline Hook<void(const protocol::CommonResult_S2C&)> ErrorAction; // what happens where nothing else is said
};
