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
constexpr size_t mostHeld = 64 << 20;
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
    std::string address {};
    bool isServed = false;
    bool isWaiting = false; // for its address to have a place; as if it were served
    bool isOver = false;    // as soon as all is sent
    bool isGone = false;    // Nobody hears it any more.
    bool hasLeft = false;   // It says nothing any more.
    steady_clock::time_point moved = steady_clock::now();
    steady_clock::time_point begun = moved; // the message of which the rest is missing, or that was answered last
    size_t held = 0;                        // What it has of the door's sum.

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

    std::string Take(size_t length) // A long message is never there twice.
    {
        if (length == received.size())
            return std::exchange(received, std::string());
        std::string message = received.substr(0, length);
        received.erase(0, length);
        return message;
    }

    bool IsAllSent() const { return toSend.empty() && !file.length; }

    size_t Send(std::string_view bytes) // as much as goes without waiting
    {
        size_t count = 0;
        while (count < bytes.size()) {
            const ssize_t size = send(socket, bytes.data() + count, bytes.size() - count, MSG_NOSIGNAL);
            if (size < 0) {
                isGone = errno != EAGAIN && errno != EWOULDBLOCK;
                isOver |= isGone;
                break;
            }
            count += size;
            moved = steady_clock::now();
        }
        return count;
    }

    // As much as can be sent without waiting, but of a file only a piece: others have their turn. False while there is
    // more.
    bool SendAll()
    {
        sent += Send(std::string_view(toSend).substr(sent));
        if (sent < toSend.size() && !isGone)
            return false;
        std::string().swap(toSend); // with its room
        sent = 0;
        if (file.length && !isGone) { // What does not go now is read again: it takes no memory meanwhile.
            const std::string piece = file.Next(pieceOfFile);
            const size_t count = Send(piece);
            file.at -= piece.size() - count;
            file.length += piece.size() - count;
            isGone |= piece.empty(); // Somebody has cut it since.
            isOver |= isGone;
        }
        if (!file.length || isGone)
            file = {};
        return !file.length;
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
    placesOfOne = size_t(std::max(count / 8, 1));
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
        const bool isAllSent = connection->SendAll();
        if (!connection->isServed)
            Weigh(*connection);
        if (isAllSent)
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
        const int ahead = pieceOfFile; // Else the system keeps some MB for each phone that doesn't listen.
        setsockopt(socket, IPPROTO_TCP, TCP_NOTSENT_LOWAT, &ahead, sizeof ahead);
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
        MakeRoom();
        for (const std::string& address : WaitingAddresses()) // Who was called may have gone before it came.
            CallNext(address);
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
        AnswerAll(connection, own);
        Weigh(one);
    } while (SpeaksAgain(one, own));
    if (one.isWaiting)
        return;

    one.isServed = false;
    const bool isAllSent = one.IsAllSent();
    if (isAllSent && (one.isOver || one.hasLeft)) {
        own.unlock();
        const std::unique_lock guard(lock);
        Close(connection);
        return;
    }
    if (one.socket >= 0)
        WaitFor(isAllSent ? EPOLLIN : EPOLLOUT, one.socket, EPOLL_CTL_MOD);
    own.unlock();
    if (held > mostHeld)
        if (const std::unique_lock guard(lock, std::try_to_lock); guard) // Else the next one does it.
            MakeRoom();
}

void Door::Weigh(Connection& one)
{
    if (one.received.empty())
        one.received.shrink_to_fit(); // Else it keeps the room of the longest message.
    const auto roomOf = [](const std::string& bytes) { return bytes.empty() ? 0 : bytes.capacity(); };
    const size_t now = one.socket < 0 ? 0 : roomOf(one.received) + roomOf(one.toSend) + one.guest->Held();
    held += now - std::exchange(one.held, now);
}

// Whoever holds most loses what it has held for longest, until there is some room again.
void Door::MakeRoom()
{
    if (held <= mostHeld)
        return;
    struct Holder {
        size_t sum = 0;
        std::multimap<steady_clock::time_point, std::shared_ptr<Connection>> connections {}; // that can be closed
    };
    std::map<std::string, Holder> holders;
    for (const auto& [handle, connection] : connections)
        if (const Lock own(connection->lock); connection->held) {
            Holder& holder = holders[connection->address];
            holder.sum += connection->held;
            if (!connection->isServed || connection->isWaiting) // Else its thread keeps all of it until it is done.
                holder.connections.emplace(connection->begun, connection);
        }
    while (held > mostHeld / 4 * 3) {
        const auto most = std::ranges::max_element(holders, {}, [](const auto& holder) { return holder.second.sum; });
        if (most == holders.end() || most->second.connections.empty())
            return;
        const auto longest = most->second.connections.begin();
        most->second.sum -= std::min(Close(longest->second), most->second.sum);
        most->second.connections.erase(longest);
    }
}

std::shared_ptr<void> Door::PlaceFor(const std::shared_ptr<Connection>& connection)
{
    const std::string& address = connection->address;
    if (!address.empty()) {
        const std::lock_guard guard(placesLock);
        Places& own = places[address];
        if (own.taken >= placesOfOne) {
            own.waiting.push_back(connection);
            connection->isWaiting = true;
            return nullptr;
        }
        ++own.taken;
    }
    return { this, [address](Door* door) { door->LeavePlace(address); } };
}

void Door::LeavePlace(const std::string& address)
{
    if (address.empty())
        return;
    {
        const std::lock_guard guard(placesLock);
        --places[address].taken;
    }
    CallNext(address);
}

std::vector<std::string> Door::WaitingAddresses()
{
    const std::lock_guard guard(placesLock);
    std::vector<std::string> addresses;
    for (const auto& [address, own] : places)
        if (!own.waiting.empty())
            addresses.push_back(address);
    return addresses;
}

void Door::CallNext(const std::string& address)
{
    for (bool isCalled = false; !isCalled;) {
        std::shared_ptr<Connection> next;
        {
            const std::lock_guard guard(placesLock);
            const auto own = places.find(address);
            if (own == places.end() || own->second.taken >= placesOfOne)
                return;
            if (own->second.waiting.empty()) {
                if (!own->second.taken)
                    places.erase(own);
                return;
            }
            next = own->second.waiting.front();
            own->second.waiting.pop_front();
        }
        const Lock own(next->lock);
        next->isWaiting = next->isServed = false;
        isCalled = next->socket >= 0; // Else it has gone meanwhile.
        if (isCalled)
            WaitFor(EPOLLOUT, next->socket, EPOLL_CTL_MOD); // That is at once: nothing is on its way there.
    }
}

// The next message waits until the answer before it is on its way: nobody makes the server keep answers in heaps.
void Door::AnswerAll(const std::shared_ptr<Connection>& connection, Lock& own)
{
    Connection& one = *connection;
    while (one.SendAll() && !one.isOver)
        try {
            const size_t length = one.guest->LengthOf(one.received);
            one.address = one.guest->Address();
            if (!length) {
                one.received.reserve(one.guest->Expected()); // Else a long one moves again and again.
                return;
            }
            std::shared_ptr<void> place = PlaceFor(connection);
            if (!place)
                return;
            own.unlock();
            Said said = one.guest->Answer(one.Take(length));
            place.reset();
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
    if (freeThreads < enough || held > mostHeld || one.isWaiting || one.isOver || one.hasLeft || !one.IsAllSent())
        return false;
    pollfd wait { one.socket, POLLIN, 0 };
    own.unlock();
    const bool hasSpoken = poll(&wait, 1, milliseconds) > 0;
    own.lock();
    return hasSpoken && one.socket >= 0;
}

size_t Door::Close(std::shared_ptr<Connection> connection)
{
    const Lock own(connection->lock);
    const int handle = std::exchange(connection->socket, -1); // Somebody may still be serving it.
    if (handle < 0)
        return 0;
    const size_t freed = std::exchange(connection->held, 0);
    held -= freed;
    connections.erase(handle);
    close(handle);
    return freed;
}

}
