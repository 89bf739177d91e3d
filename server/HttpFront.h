#pragma once
#include "server/Door.h"
#include "server/Pages.h"
#include <condition_variable>

namespace server {
// The pages on a port of this machine.
class HttpFront {
public:
    HttpFront(const std::string& host, int port, Pages& pages);
    ~HttpFront();
    int Port() const { return door.Port(); }

private:
    class Guest;
    void Wait(double seconds); // or until the server ends

    Pages& pages;
    std::mutex lock;
    std::condition_variable ending;
    bool isEnding = false;
    Door door;
};
}
