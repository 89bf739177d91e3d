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

    std::string Pack(protocol::Msg_C2S request) const; // as it travels

    const int port;
    std::string token;
    std::string address; // that another server of this machine would tell; none: this machine's own

private:
    std::unique_ptr<httplib::Client> http;
};
}
