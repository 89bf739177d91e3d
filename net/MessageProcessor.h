#pragma once
#include "net/MessageEventPoolManager.h"

namespace protocol {
class CommonResult_S2C;
class Msg_C2S;
}

// The way of every request to the server, and of every answer to whoever waits for it.
//
//     protocol::Msg_C2S msg;
//     msg.set_protoid(protocol::REQUEST_GAME_LEVEL_RECORD_C2S);
//     msg.mutable_requestgamelevelrecord()->set_gameid(1);
//     MessageProcessor::SendHttpMessage(msg);
struct MessageProcessor {
    // isPrevent: the loading panel keeps the child from tapping on; it shows itself after delayLoadingTime.
    static void SendHttpMessage(const protocol::Msg_C2S& msg, bool isPrevent = false, float delayLoadingTime = 0.5f);
    static void SendHttpMessage(protocol::ProtoId protoId, bool isPrevent = false, float delayLoadingTime = 0.5f);
    static void SendMessage(const protocol::Msg_C2S& msg, bool isPrevent = false, float delayLoadingTime = 0.5f); // TCP
    static void SendMessage(protocol::ProtoId protoId, bool isPrevent = false, float delayLoadingTime = 0.5f);

    static void AnalysisMessage(const protocol::Msg_S2C& msg); // what arrived, from wherever
    static void CommonMessageEventBind();                      // once, at the start

    // What a screen does with the common result of a request: its own .cpp fills it in.
    //     static const MessageProcessor::Result signedIn { protocol::REQUEST_USER_SIGNIN_C2S, [](auto& result) { … } };
    struct Result {
        using Handler = std::function<void(const protocol::CommonResult_S2C&)>;
        Result(protocol::ProtoId request, Handler handler);
    };
    static void ErrorAction(const protocol::CommonResult_S2C& result); // what happens where nobody filled one in
};
