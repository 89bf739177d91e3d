// ./run bench-server: how long an answer takes while many children finish their games at once.
#include "net/protocol/messages.pb.h"
#include "server/Client.h"
#include "server/Server.h"
#include "utils/Command.h"
#include <chrono>
#include <filesystem>
#include <future>
#include <unistd.h>

using namespace std::chrono;

namespace {

constexpr int clients = 64;
constexpr seconds length { 5 };

// One child: starts a game, finishes it, and starts the next at once. Gives the milliseconds that each answer took.
std::vector<double> Play(int port, int number, steady_clock::time_point end)
{
    Client client(port);
    client.SignIn("bench" + std::to_string(number));
    std::vector<double> times;
    const auto ask = [&](const protocol::Msg_C2S& request) {
        const auto start = steady_clock::now();
        const std::optional<protocol::Msg_S2C> answer = client.Ask(request);
        times.push_back(duration<double, std::milli>(steady_clock::now() - start).count());
        if (!answer || answer->has_commonresult())
            throw std::runtime_error("a request was not answered");
        return *answer;
    };
    for (int level = 1; steady_clock::now() < end; level = level % 20 + 1) {
        protocol::Msg_C2S start;
        start.set_protoid(protocol::REQUEST_START_GAME_C2S);
        start.mutable_requeststartgame()->set_gameid(1);
        start.mutable_requeststartgame()->set_gamemode(protocol::GAME_MODE_FREE);
        start.mutable_requeststartgame()->set_gamelevel(level);
        const protocol::Msg_S2C started = ask(start);

        protocol::Msg_C2S settle;
        settle.set_protoid(protocol::REPORT_GAME_SETTLE_C2S);
        protocol::ReportGameSettle_C2S& report = *settle.mutable_reportgamesettle();
        report.set_gameid(1);
        report.set_gamelevel(level);
        report.set_gamemode(protocol::GAME_MODE_FREE);
        report.set_gamerecordid(started.requeststartgame().gamerecordid());
        report.set_star(3);
        report.set_success(true);
        report.set_playtime(60);
        ask(settle);
    }
    return times;
}

int RunBench(std::span<char*>)
{
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("bench-server-" + std::to_string(getpid()));
    std::vector<double> times;
    {
        Server::Options options;
        options.folder = folder;
        const Result<std::unique_ptr<Server>> server = Server::Start(options);
        std::vector<std::future<std::vector<double>>> players;
        const auto end = steady_clock::now() + length;
        for (int i = 0; i < clients; ++i)
            players.push_back(std::async(std::launch::async, Play, (*server)->Port(), i, end));
        for (auto& player : players)
            std::ranges::copy(player.get(), std::back_inserter(times));
    }
    std::filesystem::remove_all(folder);
    std::ranges::sort(times);
    std::printf("%d clients, %zu answers: median %.2f ms, 99 %% within %.2f ms, %.0f answers a second\n", clients,
        times.size(), times[times.size() / 2], times[times.size() * 99 / 100],
        static_cast<double>(times.size()) / length.count());
    return 0;
}

const Command bench { "bench-server", "how long an answer takes while 64 clients settle games", RunBench };

}
