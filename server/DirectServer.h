#pragma once
#include "server/ServerOptions.h"
#include "server/Web.h"
#include "server/Windfall.h"
#include <memory>

namespace protocol {
class Msg_C2S;
class Msg_S2C;
}

namespace server {
// The server for scripts: in the caller's process, on the caller's clock, without a socket. All that goes wrong on the
// way is drawn from the caller's random source, so a seed plays it again. Everything happens on the caller's thread.
class DirectServer {
public:
    using Clock = std::function<int64_t()>; // milliseconds since 1970
    using Answered = std::function<void(const WebAnswer& answer)>;

    DirectServer(ServerOptions options, Clock clock, std::function<uint64_t()> random);
    ~DirectServer();

    // Answered by a later Update; with status 0 when `patience` seconds have brought nothing.
    void Ask(const WebRequest& request, double patience, Answered answered);

    // The long-lived connection, of which there is one. It carries envelopes as bytes.
    using Received = std::function<void(const std::string& envelope)>;
    void Connect(Received received, std::function<void()> closed);
    void Send(const std::string& envelope);
    void CloseConnection();

    void Update(); // Delivers whatever is due by now, in its order. Call it once a frame.
    // As after a crash: all that was under way is lost, all that was answered stays. It may come back with other facts.
    void Restart(const std::function<void(Facts&)>& change = nullptr);

    // At once, and past the app
    protocol::Msg_S2C Ask(const protocol::Msg_C2S& request);
    void Give(const std::string& token, const Windfall& windfall); // to whoever the token belongs to

    Troubles& GetTroubles();
    void Push(int64_t user, const protocol::Msg_S2C& envelope);
    // What recordings are understood as from now on; with a code it is the message of an error.
    void Hear(const std::string& speech, const std::string& errorCode = "");

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};
}
