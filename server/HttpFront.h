#pragma once
#include "server/Pages.h"

// The pages on a port of this machine.
class HttpFront {
public:
    HttpFront(const std::string& host, int port, Pages& pages);
    ~HttpFront();
    int Port() const { return port; }

private:
    class Library;
    void Wait(double seconds); // or until the server ends

    int port = 0;
    std::mutex lock;
    std::condition_variable ending;
    bool isEnding = false;
    std::unique_ptr<Library> server;
    std::thread thread;
};
