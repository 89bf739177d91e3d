#include "tools/server/Client.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "utils/Hashes.h"
#include "utils/MiscUtils.h"
#include "utils/StringUtils.h"
#include <httplib.h>

namespace server {

Client::Client(int port)
    : port(port)
    , http(std::make_unique<httplib::Client>("127.0.0.1", port))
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

std::string Client::Pack(protocol::Msg_C2S request) const
{
    request.set_token(token);
    request.set_version(MiscUtils::GetInstalledVersion());
    const std::string envelope = MiscUtils::EncodeBase64(ProtobufSerilizer::Serialize(request).value());
    return "data=" + Util::StringUtils::Escaped(envelope);
}

std::optional<protocol::Msg_S2C> Client::Ask(protocol::Msg_C2S request)
{
    httplib::Headers headers;
    if (!address.empty())
        headers.emplace("X-Forwarded-For", address);
    const httplib::Result result =
        http->Post("/gate/app/post1", headers, Pack(std::move(request)), "application/x-www-form-urlencoded");
    if (!result || result->status != 200)
        return {};
    try {
        return ProtobufSerilizer::DeSerialize<protocol::Msg_S2C>(MiscUtils::DecodeBase64(result->body));
    } catch (const std::invalid_argument&) {
        return {};
    }
}

}
