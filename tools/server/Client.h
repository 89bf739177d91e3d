#pragma once
#include "net/protocol/messages.pb.h"
#include <memory>
#include <optional>
#include <string>

namespace httplib {
class Client;
}

namespace server {
// The shortest way to ask a server, for tools and tests: one connection, one request at a time.
class Client {
public:
    explicit Client(int port);
    ~Client();

    bool IsHeard();                                                  // Is there a server at this port?
    void SignIn(const std::string& machine);                         // As this device's guest; throws when refused.
    std::optional<protocol::Msg_S2C> Ask(protocol::Msg_C2S request); // None when nothing readable comes back.

    std::string token;

private:
    std::unique_ptr<httplib::Client> http;
};
}
