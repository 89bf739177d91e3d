#pragma once
#include "server/Desk.h"
#include "server/Trouble.h"
#include <list>

// The long-lived connections: frames of a length, four bytes with the highest first, and an envelope. A connection
// belongs to whoever its envelopes' token belongs to, and hears what is pushed to them.
class SocketFront {
public:
    SocketFront(const std::string& host, int port, Troubles& troubles);
    ~SocketFront();

    void Open(Desk& desk); // Before that nobody is let in.
    int Port() const { return port; }
    void Send(const std::vector<Push>& pushes);
    void CloseAll();

private:
    struct Connection {
        int socket = -1;
        std::string received;
        std::string toSend;
        std::string token;
        Visitor visitor;
        bool isClosing = false; // as soon as all is sent
    };

    void Work();
    void Serve(Connection& connection);
    void Answer(Connection& connection, std::string_view frame);
    void Queue(Connection& connection, std::string_view envelope);
    void Wake();

    Troubles& troubles;
    Desk* desk = nullptr;
    int port = 0;
    int listener = -1;
    int waker = -1; // wakes the thread that waits for the sockets
    bool isEnding = false;
    std::mutex lock; // for the connections; never held while the desk is asked
    std::list<Connection> connections;
    std::thread thread;
};
