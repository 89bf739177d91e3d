#include "server/Door.h"
#include <algorithm>
#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <stdexcept>
#include <sys/epoll.h>
#include <sys/eventfd.h>
#include <sys/resource.h>
#include <unistd.h>
#include <utility>

namespace server {

using std::chrono::steady_clock;

constexpr std::chrono::seconds patience { 60 };
constexpr size_t longestUnread = 1 << 20; // What is said unasked to somebody who never listens.
constexpr size_t mostUnfinished = 32 << 20;
constexpr size_t pieceOfFile = 128 << 10;
constexpr steady_clock::time_point never = steady_clock::time_point::max();

struct Door::Connection {
    int socket;
    std::unique_ptr<Guest> guest;
    std::string received {}; // only for the thread that serves it

    std::mutex lock {};
    std::string toSend {};
    size_t sent = 0;  // of toSend
    FileRest file {}; // comes after it
    bool isServed = false;
    bool isOver = false;  // as soon as all is sent
    bool hasLeft = false; // It says nothing any more.
    steady_clock::time_point moved = steady_clock::now();
    steady_clock::time_point begun = moved; // the message of which the rest is missing
    size_t unfinished = 0;                  // What it has of the door's sum.

    void Receive()
    {
        char bytes[16384];
        const ssize_t size = recv(socket, bytes, sizeof bytes, 0);
        hasLeft = size == 0 || (size < 0 && errno != EAGAIN && errno != EWOULDBLOCK);
        if (size <= 0)
            return;
        moved = steady_clock::now();
        if (received.empty())
            begun = moved;
        received.append(bytes, size);
    }

    // As much as can be sent without waiting, but of a file only a piece: others have their turn. False while there is
    // more.
    bool SendAll()
    {
        while (sent < toSend.size()) {
            const ssize_t size = send(socket, toSend.data() + sent, toSend.size() - sent, MSG_NOSIGNAL);
            if (size < 0 && (errno == EAGAIN || errno == EWOULDBLOCK))
                return false;
            if (size < 0) { // Nobody is there any more.
                isOver = true;
                file = {};
                break;
            }
            sent += size;
            moved = steady_clock::now();
        }
        toSend = file.Next(pieceOfFile);
        sent = 0;
        isOver |= toSend.empty() && file.length; // Somebody has cut it since.
        if (toSend.empty())
            file = {};
        return toSend.empty();
    }
};

Door::Door(const std::string& host, int wanted, Welcome welcome)
    : welcome(std::move(welcome))
    , listener(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0))
    , poller(epoll_create1(EPOLL_CLOEXEC))
    , waker(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
    sockaddr_in address {};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(wanted));
    const int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    socklen_t size = sizeof address;
    if (inet_pton(AF_INET, host.c_str(), &address.sin_addr) != 1
        || bind(listener, reinterpret_cast<sockaddr*>(&address), size) || listen(listener, 1024)
        || getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size)) {
        for (const int handle : { listener, poller, waker })
            close(handle);
        throw std::runtime_error("port " + std::to_string(wanted) + " of " + host + " cannot be used");
    }
    port = ntohs(address.sin_port);
}

void Door::Open(int count)
{
    WaitFor(EPOLLIN, listener, EPOLL_CTL_ADD);
    threads.emplace_back(&Door::CloseSilent, this);
    while (count-- > 0)
        threads.emplace_back(&Door::Work, this);
}

Door::~Door()
{
    isEnding = true;
    epoll_event event { .events = EPOLLIN, .data = { .fd = waker } };
    epoll_ctl(poller, EPOLL_CTL_ADD, waker, &event); // For all threads, so not only once.
    eventfd_write(waker, 1);
    for (std::thread& thread : threads)
        thread.join();
    CloseAll();
    for (const int handle : { listener, poller, waker })
        close(handle);
}

void Door::WaitFor(uint32_t events, int handle, int how) const
{
    epoll_event event { .events = events | EPOLLONESHOT, .data = { .fd = handle } };
    epoll_ctl(poller, how, handle, &event);
}

void Door::SayToEach(const std::function<std::string(const Guest&)>& say)
{
    const std::shared_lock guard(lock);
    for (const auto& [handle, connection] : connections) {
        const std::string bytes = say(*connection->guest);
        if (bytes.empty())
            continue;
        const Lock own(connection->lock);
        connection->toSend += bytes;
        if (connection->SendAll())
            continue;
        if (connection->toSend.size() > longestUnread)
            shutdown(handle, SHUT_RDWR);
        if (!connection->isServed) // Else that thread looks after the rest.
            WaitFor(EPOLLOUT, handle, EPOLL_CTL_MOD);
    }
}

void Door::CloseAll()
{
    const std::unique_lock guard(lock);
    while (!connections.empty())
        Close(connections.begin()->second);
}

// ---- The threads ----

void Door::Work()
{
    for (;;) {
        epoll_event event;
        ++freeThreads;
        const int count = epoll_wait(poller, &event, 1, -1);
        --freeThreads;
        if (isEnding)
            return;
        if (count <= 0)
            continue;
        if (event.data.fd == listener)
            LetIn();
        else if (const std::shared_ptr<Connection> connection = Find(event.data.fd))
            Serve(connection);
    }
}

std::shared_ptr<Door::Connection> Door::Find(int handle)
{
    const std::shared_lock guard(lock);
    const auto found = connections.find(handle);
    return found == connections.end() ? nullptr : found->second;
}

void Door::LetIn()
{
    const Since silent = [](const Connection& one) { return one.isServed ? never : one.moved; };
    const std::unique_lock guard(lock);
    int socket;
    sockaddr_in from {};
    socklen_t size = sizeof from;
    while ((socket = accept4(listener, reinterpret_cast<sockaddr*>(&from), &size, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0) {
        char address[INET_ADDRSTRLEN] = "";
        inet_ntop(AF_INET, &from.sin_addr, address, sizeof address);
        const int yes = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        connections[socket] = std::make_shared<Connection>(socket, welcome(address));
        WaitFor(EPOLLIN, socket, EPOLL_CTL_ADD);
        // One door never takes the files that another one or the store needs.
        if (rlimit files; !getrlimit(RLIMIT_NOFILE, &files) && connections.size() > files.rlim_cur / 4)
            Dismiss(silent);
    }
    if ((errno == EMFILE || errno == ENFILE) && !Dismiss(silent))
        return; // It stays shut for a second.
    WaitFor(EPOLLIN, listener, EPOLL_CTL_MOD);
}

bool Door::Dismiss(Since since)
{
    std::shared_ptr<Connection> longest;
    steady_clock::time_point earliest = never;
    for (const auto& [handle, connection] : connections) {
        const Lock own(connection->lock);
        if (const auto time = since(*connection); time < earliest) {
            earliest = time;
            longest = connection;
        }
    }
    if (longest)
        Close(longest);
    return bool(longest);
}

void Door::CloseSilent()
{
    for (pollfd end { waker, POLLIN, 0 }; poll(&end, 1, 1000) == 0;) {
        const std::unique_lock guard(lock);
        const auto now = steady_clock::now();
        std::vector<std::shared_ptr<Connection>> silent;
        for (const auto& [handle, connection] : connections)
            if (const Lock own(connection->lock); !connection->isServed && now - connection->moved > patience)
                silent.push_back(connection);
        for (const std::shared_ptr<Connection>& connection : silent)
            Close(connection);
        WaitFor(EPOLLIN, listener, EPOLL_CTL_MOD);
    }
}

void Door::Serve(const std::shared_ptr<Connection>& connection)
{
    Connection& one = *connection;
    Lock own(one.lock);
    if (one.socket < 0 || std::exchange(one.isServed, true))
        return;
    do {
        if (one.SendAll() && !one.isOver)
            one.Receive();
        AnswerAll(one, own);
        Weigh(one);
    } while (SpeaksAgain(one, own));

    one.isServed = false;
    const bool isAllSent = one.toSend.empty();
    if (isAllSent && (one.isOver || one.hasLeft)) {
        own.unlock();
        const std::unique_lock guard(lock);
        Close(connection);
        return;
    }
    if (one.socket >= 0)
        WaitFor(isAllSent ? EPOLLIN : EPOLLOUT, one.socket, EPOLL_CTL_MOD);
    own.unlock();
    if (unfinished > mostUnfinished) {
        const std::unique_lock guard(lock);
        while (unfinished > mostUnfinished
            && Dismiss([](const Connection& other) { return other.unfinished ? other.begun : never; })) { }
    }
}

void Door::Weigh(Connection& one)
{
    if (one.received.empty())
        one.received.shrink_to_fit(); // Else it keeps the room of the longest message.
    const size_t now = one.socket < 0 ? 0 : one.guest->Unfinished(one.received.empty() ? 0 : one.received.capacity());
    unfinished += now - std::exchange(one.unfinished, now);
}

// The next message waits until the answer before it is on its way: nobody makes the server keep answers in heaps.
void Door::AnswerAll(Connection& one, Lock& own)
{
    while (one.SendAll() && !one.isOver)
        try {
            const size_t length = one.guest->LengthOf(one.received);
            if (!length)
                return;
            own.unlock();
            Said said = one.guest->Answer(one.received.substr(0, length));
            one.received.erase(0, length);
            own.lock();
            one.begun = steady_clock::now();
            one.toSend += said.bytes;
            one.file = std::move(said.file);
            one.isOver |= said.isOver;
        } catch (const std::exception&) {
            if (!own.owns_lock())
                own.lock();
            one.isOver = true;
        }
}

// Whoever asks one thing after another is heard soonest by the same thread; it stays while enough others are free.
bool Door::SpeaksAgain(Connection& one, Lock& own) const
{
    constexpr int enough = 16, milliseconds = 50;
    if (freeThreads < enough || one.isOver || one.hasLeft || !one.toSend.empty())
        return false;
    pollfd wait { one.socket, POLLIN, 0 };
    own.unlock();
    const bool hasSpoken = poll(&wait, 1, milliseconds) > 0;
    own.lock();
    return hasSpoken && one.socket >= 0;
}

void Door::Close(std::shared_ptr<Connection> connection)
{
    const Lock own(connection->lock);
    const int handle = std::exchange(connection->socket, -1); // Somebody may still be serving it.
    if (handle < 0)
        return;
    unfinished -= std::exchange(connection->unfinished, 0);
    connections.erase(handle);
    close(handle);
}

}
