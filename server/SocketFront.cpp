#include "server/SocketFront.h"
#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

namespace {

constexpr uint32_t largestFrame = 1 << 20;

std::string Frame(const std::string& envelope)
{
    const uint32_t length = htonl(static_cast<uint32_t>(envelope.size()));
    return std::string(reinterpret_cast<const char*>(&length), sizeof length) + envelope;
}

}

SocketFront::SocketFront(const std::string& host, int wanted, Desk& desk, Troubles& troubles)
    : desk(desk)
    , troubles(troubles)
    , listener(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0))
    , waker(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
    sockaddr_in address {};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(wanted));
    const int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    socklen_t size = sizeof address;
    if (inet_pton(AF_INET, host.c_str(), &address.sin_addr) != 1
        || bind(listener, reinterpret_cast<sockaddr*>(&address), size) || listen(listener, 64)
        || getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size)) {
        close(listener);
        close(waker);
        throw std::runtime_error("port " + std::to_string(wanted) + " of " + host + " cannot be used");
    }
    port = ntohs(address.sin_port);
}

void SocketFront::Open() { thread = std::thread(&SocketFront::Work, this); }

SocketFront::~SocketFront()
{
    {
        const std::lock_guard guard(lock);
        isEnding = true;
    }
    Wake();
    if (thread.joinable())
        thread.join();
    for (const Connection& connection : connections)
        close(connection.socket);
    close(listener);
    close(waker);
}

void SocketFront::Send(const std::vector<Push>& pushes)
{
    if (pushes.empty())
        return;
    const std::lock_guard guard(lock);
    for (const Push& push : pushes)
        for (Connection& connection : connections)
            if (connection.line.IsFor(push))
                connection.toSend += Frame(push.envelope);
    Wake();
}

void SocketFront::CloseAll()
{
    const std::lock_guard guard(lock);
    for (Connection& connection : connections) {
        connection.toSend.clear();
        connection.isClosing = true;
    }
    Wake();
}

void SocketFront::Work()
{
    for (;;) {
        std::vector<pollfd> ready { { listener, POLLIN, 0 }, { waker, POLLIN, 0 } };
        {
            const std::lock_guard guard(lock);
            if (isEnding)
                return;
            connections.remove_if([](const Connection& connection) {
                const bool isOver = connection.isClosing && connection.toSend.empty();
                if (isOver)
                    close(connection.socket);
                return isOver;
            });
            for (const Connection& connection : connections)
                ready.push_back({ connection.socket,
                    static_cast<short>(connection.toSend.empty() ? POLLIN : POLLIN | POLLOUT), 0 });
        }
        poll(ready.data(), ready.size(), -1);

        uint64_t count;
        if (ready[1].revents && read(waker, &count, sizeof count) < 0 && errno != EAGAIN)
            return;
        // Only this thread adds and removes connections, so they can be walked without the lock.
        auto connection = connections.begin();
        for (size_t i = 2; i < ready.size(); ++i, ++connection)
            if (ready[i].revents)
                Serve(*connection);
        if (ready[0].revents) {
            const int socket = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
            const int yes = 1;
            setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
            const std::lock_guard guard(lock);
            if (socket >= 0)
                connections.emplace_back().socket = socket;
        }
    }
}

void SocketFront::Serve(Connection& connection)
{
    char bytes[4096];
    ssize_t size;
    while ((size = recv(connection.socket, bytes, sizeof bytes, 0)) > 0) {
        connection.received.append(bytes, size);
        if (connection.received.size() > 2 * largestFrame)
            break;
    }
    const bool isOver = size == 0 || (size < 0 && errno != EAGAIN && errno != EWOULDBLOCK);

    std::string_view rest = connection.received;
    bool isBroken = false;
    while (rest.size() >= 4 && !isBroken) {
        uint32_t length;
        std::memcpy(&length, rest.data(), sizeof length);
        length = ntohl(length);
        isBroken = length > largestFrame; // Nothing that follows can be understood.
        if (isBroken || rest.size() < 4 + length)
            break;
        const Line::Said said = length ? connection.line.Answer(rest.substr(4, length), desk, troubles) : Line::Said {};
        rest.remove_prefix(4 + length);
        Send(said.pushes);
        const std::lock_guard guard(lock);
        for (const std::string& envelope : said.envelopes)
            connection.toSend += Frame(envelope);
        if (said.isOver) { // In the middle of what it has to say.
            connection.toSend.erase(connection.toSend.size() / 2);
            connection.isClosing = true;
        }
    }
    connection.received = std::string(rest);

    const std::lock_guard guard(lock);
    if (!connection.toSend.empty()) {
        const ssize_t sent = send(connection.socket, connection.toSend.data(), connection.toSend.size(), MSG_NOSIGNAL);
        if (sent > 0)
            connection.toSend.erase(0, sent);
    }
    if (isOver || isBroken || connection.toSend.size() > largestFrame) { // It never reads.
        connection.toSend.clear();
        connection.isClosing = true;
    }
}

void SocketFront::Wake()
{
    const uint64_t one = 1;
    if (write(waker, &one, sizeof one) < 0)
        return; // It is awake already.
}
