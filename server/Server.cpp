#include "server/Server.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "server/Core.h"
#include "server/HttpFront.h"
#include "server/SocketFront.h"
#include <atomic>
#include <filesystem>
#include <fstream>
#include <malloc.h>
#include <sys/random.h>
#include <sys/resource.h>

namespace server {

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

// An app cannot use "any address"; it gets the one for this machine.
std::string PublicHost(const Server::Options& options)
{
    return !options.toldAddress.empty() ? options.toldAddress : options.host == "0.0.0.0" ? "127.0.0.1" : options.host;
}

// Open apps come back to the port that they were told, so it is the same after a restart.
std::unique_ptr<SocketFront> OpenSockets(const Server::Options& options, Desk& desk, Troubles& troubles)
{
    if (options.port && !options.socketPort)
        try {
            return std::make_unique<SocketFront>(options.host, options.port + 1, desk, troubles);
        } catch (const std::runtime_error&) { // It is taken.
        }
    return std::make_unique<SocketFront>(options.host, options.socketPort, desk, troubles);
}

}

struct Server::Parts {
    explicit Parts(const Options& options)
        : core(
            options, [this] { return Milliseconds() + clockMoved; }, TrueRandom, troubles,
            [this](const std::vector<server::Push>& pushes) { sockets->Send(pushes); })
        , sockets(OpenSockets(options, core.desk, troubles))
        , host(PublicHost(options))
        , portFile(options.folder + "/port")
    {
        core.rules.socketHost = host + ":" + std::to_string(sockets->Port());
        core.desk.Open();
        sockets->Open();
        http.emplace(options.isBehindProxy ? "127.0.0.1" : options.host, options.port, core.pages);
        std::ofstream(portFile) << http->Port();
    }
    ~Parts()
    {
        int named = 0; // Another server may have come since.
        std::ifstream file(portFile);
        if (file >> named && named == http->Port())
            std::filesystem::remove(portFile);
    }

    std::atomic<int64_t> clockMoved = 0;
    Troubles troubles { TrueRandom };
    Core core;
    std::unique_ptr<SocketFront> sockets;
    const std::string host;
    const std::string portFile; // where tools find a server that runs
    std::optional<HttpFront> http;
};

Server::Server(std::unique_ptr<Parts> parts)
    : parts(std::move(parts))
{
}

Result<std::unique_ptr<Server>> Server::Start(const Options& options)
{
    // Each connection is a file, and the usual limit is a thousand.
    rlimit files;
    if (!getrlimit(RLIMIT_NOFILE, &files) && files.rlim_cur < files.rlim_max) {
        files.rlim_cur = files.rlim_max;
        setrlimit(RLIMIT_NOFILE, &files);
    }
    // Long messages go back to the system at once; else each thread keeps some.
    mallopt(M_MMAP_THRESHOLD, 1 << 16);
    mallopt(M_ARENA_MAX, 8);
    try {
        return std::unique_ptr<Server>(new Server(std::make_unique<Parts>(options)));
    } catch (const std::exception& error) {
        return Error { error.what() };
    }
}

Server::~Server() = default;

int Server::Port() const { return parts->http->Port(); }
int Server::SocketPort() const { return parts->sockets->Port(); }
std::string Server::Address() const { return "http://" + parts->host + ":" + std::to_string(Port()); }
Troubles& Server::GetTroubles() { return parts->troubles; }
void Server::CloseConnections() { parts->sockets->CloseAll(); }
void Server::MoveClock(int64_t milliseconds) { parts->clockMoved += milliseconds; }
void Server::Announce(const Facts::Release& release, const std::string& notice)
{
    parts->core.desk.Do([&] { parts->core.rules.Announce(release); });
    parts->core.pages.Announce(notice);
}
void Server::Hear(const std::string& speech, const std::string& errorCode)
{
    parts->core.speech.Set(speech, errorCode);
}

void Server::Push(int64_t user, const protocol::Msg_S2C& envelope)
{
    parts->sockets->Send({ { user, "", ProtobufSerilizer::Serialize(envelope).value_or("") } });
}

}
