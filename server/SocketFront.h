#pragma once
#include "server/Door.h"
#include "server/Line.h"

namespace server {
// The long-lived connections on a port of this machine. Both sides send frames: a length, four bytes with the highest
// first, and that many bytes of an envelope. A page sends
// and gets the same in the messages of a WebSocket.
class SocketFront {
public:
    SocketFront(const std::string& host, int port, Desk& desk, Troubles& troubles);

    void Open() { door.Open(8); }
    int Port() const { return door.Port(); }
    void Send(const std::vector<Push>& pushes);
    void CloseAll() { door.CloseAll(); }

private:
    class Guest;
    Door door;
};
}
