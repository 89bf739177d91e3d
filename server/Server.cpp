#include "server/Server.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "server/HttpFront.h"
#include "server/SocketFront.h"
#include <atomic>
#include <filesystem>
#include <sys/random.h>

namespace {

uint64_t TrueRandom()
{
    uint64_t number;
    if (getrandom(&number, sizeof number, 0) != sizeof number)
        throw std::runtime_error("no random numbers");
    return number;
}

int64_t Milliseconds()
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

std::string Made(const std::string& folder)
{
    std::filesystem::create_directories(folder);
    return folder;
}

void PrintLine(const std::string& line)
{
    std::printf("%s\n", line.c_str());
    std::fflush(stdout);
}

}

struct Server::Parts {
    explicit Parts(Options options)
        : store(Made(options.folder) + "/server.db")
        , rules(store, std::move(options.facts), TrueRandom, options.console ? options.console : PrintLine)
        , desk(store, rules, [this] { return Milliseconds() + clockMoved; })
        , sockets(options.host, options.socketPort, desk, troubles)
        , pages(
              desk, troubles, speech, { Made(options.folder + "/uploads"), options.files, options.package },
              [this](const std::vector<Push>& pushes) { sockets.Send(pushes); }, options.isVerbose)
        // An app on another machine cannot use "any address"; it gets the one for this machine.
        , publicHost(options.host == "0.0.0.0" ? "127.0.0.1" : options.host)
    {
        rules.socketHost = publicHost + ":" + std::to_string(sockets.Port());
        sockets.Open();
        http.emplace(options.host, options.port, pages);
    }

    std::atomic<int64_t> clockMoved = 0;
    Troubles troubles { TrueRandom };
    Speech speech;
    Store store;
    Rules rules;
    Desk desk;
    SocketFront sockets;
    Pages pages;
    const std::string publicHost;
    std::optional<HttpFront> http;
};

Server::Server(Options options)
    : parts(std::make_unique<Parts>(std::move(options)))
{
}

Server::~Server() = default;

int Server::Port() const { return parts->http->Port(); }
int Server::SocketPort() const { return parts->sockets.Port(); }
std::string Server::Address() const { return "http://" + parts->publicHost + ":" + std::to_string(Port()); }
Troubles& Server::GetTroubles() { return parts->troubles; }
void Server::CloseConnections() { parts->sockets.CloseAll(); }
void Server::MoveClock(int64_t milliseconds) { parts->clockMoved += milliseconds; }
void Server::Hear(std::string speech) { parts->speech.Set(std::move(speech)); }

void Server::Push(int64_t user, const protocol::Msg_S2C& envelope)
{
    parts->sockets.Send({ { user, "", ProtobufSerilizer::Serialize(envelope).value_or("") } });
}
