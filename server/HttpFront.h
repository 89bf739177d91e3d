#pragma once
#include "server/Desk.h"
#include "server/Files.h"
#include "server/SocketFront.h"
#include "server/Speech.h"

namespace httplib {
class Server;
}

// All that is asked over HTTP, behind one port: the gate for messages, the status probe, files to get, put and delete,
// the two map requests and the speech recogniser.
class HttpFront {
public:
    HttpFront(const std::string& host, int port, Desk& desk, SocketFront& sockets, Troubles& troubles, Files files,
        Speech& speech, bool isVerbose);
    ~HttpFront();
    int Port() const { return port; }

private:
    std::string Gate(const std::string& form, std::optional<Trouble>& trouble);
    bool Wait(double seconds); // False when the server ends first.

    Desk& desk;
    SocketFront& sockets;
    Troubles& troubles;
    const Files files;
    Speech& speech;
    const bool isVerbose;
    int port = 0;
    std::mutex lock;
    std::condition_variable ending;
    bool isEnding = false;
    std::unique_ptr<httplib::Server> server;
    std::thread thread;
};
