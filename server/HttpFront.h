#pragma once
#include "server/Pages.h"

namespace httplib {
class Server;
}

// The pages on a port of this machine.
class HttpFront {
public:
    HttpFront(const std::string& host, int port, Pages& pages);
    ~HttpFront();
    int Port() const { return port; }

private:
    void Wait(double seconds); // or until the server ends

    int port = 0;
    std::mutex lock;
    std::condition_variable ending;
    bool isEnding = false;
    std::unique_ptr<httplib::Server> server;
    std::thread thread;
};
