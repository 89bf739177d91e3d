#include "tools/server/Client.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "utils/Hashes.h"
#include "utils/MiscUtils.h"
#include <httplib.h>

namespace server {

Client::Client(int port)
    : http(std::make_unique<httplib::Client>("127.0.0.1", port))
{
    http->set_keep_alive(true);
    http->set_tcp_nodelay(true);
    http->set_read_timeout(10);
}

Client::~Client() = default;

bool Client::IsHeard() { return bool(http->Post("/status/server/status")); }

void Client::SignIn(const std::string& machine)
{
    protocol::Msg_C2S request;
    request.set_protoid(protocol::REQUEST_LOGIN_C2S);
    request.mutable_requestlogin()->set_logintype(protocol::LOGIN_BY_GUEST);
    request.mutable_requestlogin()->set_machinecode(machine);
    const std::optional<protocol::Msg_S2C> answer = Ask(std::move(request));
    if (!answer || !answer->has_requestlogin())
        throw std::runtime_error("the server lets nobody in" + (answer ? ": " + answer->ShortDebugString() : ""));
    token = answer->requestlogin().token();
}

std::optional<protocol::Msg_S2C> Client::Ask(protocol::Msg_C2S request)
{
    request.set_token(token);
    request.set_version(MiscUtils::GetInstalledVersion());
    const httplib::Params form { { "data", MiscUtils::EncodeBase64(ProtobufSerilizer::Serialize(request).value()) } };
    const httplib::Result result = http->Post("/gate/app/post1", form);
    if (!result || result->status != 200)
        return {};
    try {
        return ProtobufSerilizer::DeSerialize<protocol::Msg_S2C>(MiscUtils::DecodeBase64(result->body));
    } catch (const std::invalid_argument&) {
        return {};
    }
}

}
