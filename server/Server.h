#pragma once
#include "server/ServerOptions.h"
#include "server/Trouble.h"
#include "utils/Result.h"
#include <memory>

namespace protocol {
class Msg_S2C;
}

namespace server {
// The whole server inside this process, on two ports: one for requests and files, one for the connections over which
// it speaks unasked. It runs until it is destroyed. End the app's own requests first, and that takes no time.
class Server {
public:
    struct Options : ServerOptions {
        std::string host = "127.0.0.1"; // Who can reach it; a literal address.
        bool isBehindProxy = false;     // Requests only come from this machine, which passes them on.
        int port = 0;                   // 0: any free one
        int socketPort = 0;             // 0: the one after `port`; any free one when that is taken
        std::string toldAddress {};     // What devices are told; a literal address. None: `host`
    };

    static Result<std::unique_ptr<Server>> Start(const Options& options);
    ~Server();

    int Port() const;
    int SocketPort() const;
    std::string Address() const; // "http://127.0.0.1:37111"

    // For scripts, at any time and from any thread.
    Troubles& GetTroubles();
    void CloseConnections();
    void Push(int64_t user, const protocol::Msg_S2C& envelope);
    void MoveClock(int64_t milliseconds);
    void Announce(const Facts::Release& release, const std::string& notice); // in place of what its facts said
    // What recordings are understood as from now on; with a code it is the message of an error.
    void Hear(const std::string& speech, const std::string& errorCode = "");

private:
    struct Parts;
    explicit Server(std::unique_ptr<Parts> parts);
    std::unique_ptr<Parts> parts;
};
}
