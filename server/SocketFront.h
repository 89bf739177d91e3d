#pragma once
#include "server/Line.h"
#include <list>

// The long-lived connections on a port of this machine. Both sides send frames: a length, four bytes with the highest
// first, and that many bytes of an envelope.
class SocketFront {
public:
    SocketFront(const std::string& host, int port, Desk& desk, Troubles& troubles);
    ~SocketFront();

    void Open();
    int Port() const { return port; }
    void Send(const std::vector<Push>& pushes);
    void CloseAll();

private:
    struct Connection {
        int socket = -1;
        std::string received;
        std::string toSend;
        Line line;
        bool isClosing = false; // as soon as all is sent
    };

    void Work();
    void Serve(Connection& connection);
    void Wake();

    Desk& desk;
    Troubles& troubles;
    int port = 0;
    int listener = -1;
    int waker = -1; // wakes the thread that waits for the sockets
    bool isEnding = false;
    std::mutex lock; // for what the connections send; never held while the desk is asked
    std::list<Connection> connections;
    std::thread thread;
};
