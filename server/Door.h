#pragma once
#include "server/Files.h"
#include <atomic>
#include <chrono>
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
        virtual Said Answer(const std::string& message) = 0; // It may take its time.
        // How much of what all may hold together the beginning of a message takes, whose rest has not come.
        virtual size_t Unfinished(size_t received) const { return received; }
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
    void AnswerAll(Connection& one, Lock& own);
    void Weigh(Connection& one);
    bool SpeaksAgain(Connection& one, Lock& own) const;
    void CloseSilent();                                       // each second, until the end
    void Close(std::shared_ptr<Connection> connection);       // while `lock` is held
    void WaitFor(uint32_t events, int handle, int how) const; // once

    const Welcome welcome;
    int port = 0;
    int listener = -1;
    int poller = -1;
    int waker = -1; // ends all waiting
    std::atomic<bool> isEnding = false;
    std::atomic<int> freeThreads = 0;
    std::atomic<size_t> unfinished = 0; // bytes of messages whose rest has not come
    std::shared_mutex lock;             // for the connections. Whoever holds one's own lock never asks for this one.
    std::map<int, std::shared_ptr<Connection>> connections; // by their sockets
    std::vector<std::thread> threads;
};
}
