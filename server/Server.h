#pragma once
#include "server/Facts.h"
#include "server/Trouble.h"
#include <memory>
#include <string>

namespace protocol {
class Msg_S2C;
}

// The whole server inside this process: requests over HTTP, the connection for pushes, files, and the few services
// around them. It runs until it is destroyed; end the app's own requests first, and that takes no time.
class Server {
public:
    struct Options {
        std::string folder;             // Everything it keeps lies here.
        std::string host = "127.0.0.1"; // Who can reach it; a literal address.
        int port = 0;                   // 0: any free one
        int socketPort = 0;
        std::vector<std::string> files; // Further folders whose content is served: "/tivora_app/movie/movie.mp4" …
        std::string package;            // The bundles that the app brings, with their "Bundle.txt".
        std::function<void(const std::string&)> console {}; // What a person has to read; else it is printed.
        bool isVerbose = false;                             // One line for each request.
        Facts facts {};
    };

    explicit Server(Options options); // Throws when a port or the folder cannot be used.
    ~Server();

    int Port() const;
    int SocketPort() const;
    std::string Address() const; // "http://127.0.0.1:37111"

    // For scripts, at any time and from any thread.
    Troubles& GetTroubles();
    void CloseConnections();
    void Push(int64_t user, const protocol::Msg_S2C& envelope);
    void MoveClock(int64_t milliseconds);
    void Hear(std::string speech); // What the next recordings will be understood as.

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};
