#pragma once
#include "server/Files.h"
#include <atomic>
#include <chrono>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <shared_mutex>
#include <string>
#include <thread>
#include <vector>

namespace server {
// A port of this machine. Whoever is silent costs nothing; a thread is taken only by a message, until it is answered.
// After a minute of silence a connection is closed.
//
// No address takes it all: only some of its messages are answered at a time, the others wait. And when too much has
// been begun and not ended, or answered and not read, it is closed to whoever holds the most.
class Door {
public:
    struct Said {
        std::string bytes;
        bool isOver = false; // The connection ends when all is sent.
        FileRest file {};    // follows the bytes
    };
    // Who is at the other end. Its messages are answered one after another.
    class Guest {
    public:
        virtual ~Guest() = default;
        // How long the message is with which the received bytes begin; 0 until all of it is there. Throws when nothing
        // that follows can be understood.
        virtual size_t LengthOf(std::string_view received) = 0;
        virtual size_t Expected() const { return 0; } // how long it will be, once that is known
        virtual Said Answer(std::string message) = 0; // It may take its time.
        virtual size_t Held() const { return 0; }     // What it keeps itself of messages whose rest has not come.
        virtual std::string Address() const = 0;      // where the last message came from; "": this machine itself
    };
    using Welcome = std::function<std::unique_ptr<Guest>(const std::string& address)>;

    Door(const std::string& host, int port, Welcome welcome); // port 0: any free one
    ~Door();

    int Port() const { return port; }
    void Open(int threads);
    void SayToEach(const std::function<std::string(const Guest&)>& say); // unasked; "" to whom it doesn't concern
    void CloseAll();

private:
    struct Connection;
    using Lock = std::unique_lock<std::mutex>;

    void Work();
    std::shared_ptr<Connection> Find(int handle);
    void LetIn();
    using Since = std::chrono::steady_clock::time_point (*)(const Connection& connection);
    bool Dismiss(Since since); // whoever is like this the longest, while `lock` is held
    void Serve(const std::shared_ptr<Connection>& connection);
    void AnswerAll(const std::shared_ptr<Connection>& connection, Lock& own);
    std::shared_ptr<void> PlaceFor(const std::shared_ptr<Connection>& connection); // null: it has to wait
    void LeavePlace(const std::string& address);
    void CallNext(const std::string& address);
    std::vector<std::string> WaitingAddresses();
    void Weigh(Connection& one);
    void MakeRoom(); // while `lock` is held
    bool SpeaksAgain(Connection& one, Lock& own) const;
    void CloseSilent();                                       // each second, until the end
    size_t Close(std::shared_ptr<Connection> connection);     // while `lock` is held; what it had held
    void WaitFor(uint32_t events, int handle, int how) const; // once

    const Welcome welcome;
    int port = 0;
    int listener = -1;
    int poller = -1;
    int waker = -1; // ends all waiting
    std::atomic<bool> isEnding = false;
    std::atomic<int> freeThreads = 0;
    std::atomic<size_t> held = 0; // bytes of messages whose rest has not come, and of answers that nobody reads
    std::shared_mutex lock;       // for the connections. Whoever holds one's own lock never asks for this one.
    std::map<int, std::shared_ptr<Connection>> connections; // by their sockets
    struct Places {
        size_t taken = 0;
        std::deque<std::shared_ptr<Connection>> waiting;
    };
    size_t placesOfOne = 1;
    std::mutex placesLock;                // the last one that anybody asks for
    std::map<std::string, Places> places; // by address
    std::vector<std::thread> threads;
};
}
