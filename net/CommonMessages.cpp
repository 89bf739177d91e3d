// What is done with a common result or a push wherever the user is.
#include "net/MessageProcessor.h"
#include "net/SocketClient.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "utils/LogUtils.h"
#include <map>

using namespace protocol;

namespace {

// By id and turn. Filled while the program is loaded, so they outlive every run.
auto& Results()
{
    static std::multimap<std::pair<int, int>, MessageProcessor::Result::Handler> results;
    return results;
}

void CommonResult(const Msg_S2C& msg)
{
    const CommonResult_S2C& result = msg.commonresult();
    if (result.success())
        LogUtils::Log(ToLog(msg));
    else
        WriteLog(LogKind::Warning, ToLog(msg));
    LogUtils::Log("errorCode:" + ErrorNameOf(result) + "   protoId:" + NameOf(result.protoid()));
    if (ErrorCodeOf(result) == 0) // It got no answer. Whoever waits for one knows.
        return;
    MessageProcessor::showResult(result);
    for (const auto& [key, hear] : Results())
        if (key.first == result.protoid())
            hear(result);
}

void NewRedInfo(const Msg_S2C& msg)
{
    Msg_C2S received = MessageProcessor::Request(REPORT_RECEIVE_NOTICE_C2S);
    *received.mutable_reportreceivenotice()->mutable_alertenum() = msg.alertnewnotice().alertenum();
    MessageProcessor::SendHttpMessage(received);
}

void RequestSocketHost(const Msg_S2C& msg) { SocketClient::Connect(msg.requestsockethost().sockethost()); }

constexpr std::pair<ProtoId, void (*)(const Msg_S2C&)> handlers[] = {
    { ALERT_NEW_NOTICE_S2C, NewRedInfo },
    { COMMON_RESULT_S2C, CommonResult },
    { REQUEST_SOCKET_HOST_S2C, RequestSocketHost },
};

}

void MessageProcessor::CommonMessageEventBind()
{
    static PerRun<bool> isBound { false };
    if (std::exchange(*isBound, true))
        return;
    for (const auto& [protoId, handler] : handlers)
        MessageEventPoolManager::AddMessageListener(protoId, handler);
}

MessageProcessor::Result::Result(ProtoId request, Handler handler, int turn)
{
    Results().emplace(std::pair(int(request), turn), std::move(handler));
}
