// ./run bench-server: how long an answer takes while many children finish their games at once, and how long while as
// many strangers as they like hang on the server.
#include "server/Server.h"
#include "tools/server/Client.h"
#include "utils/Command.h"
#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <filesystem>
#include <future>
#include <unistd.h>

namespace server {

using namespace std::chrono;

namespace {

constexpr int players = 64, fewPlayers = 24, idlers = 4'000, guessers = 16, phonesOfGuesser = 4, flooders = 4;
constexpr int ofOneAccount = 150; // more than the server has threads
constexpr seconds length { 5 };

protocol::Msg_C2S Request(protocol::ProtoId id)
{
    protocol::Msg_C2S request;
    request.set_protoid(id);
    return request;
}

// One child: starts a game, finishes it, and starts the next at once. Gives the milliseconds that each answer took.
std::vector<double> Play(Client& client, steady_clock::time_point end)
{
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
        protocol::Msg_C2S start = Request(protocol::REQUEST_START_GAME_C2S);
        start.mutable_requeststartgame()->set_gameid(1);
        start.mutable_requeststartgame()->set_gamemode(protocol::GAME_MODE_FREE);
        start.mutable_requeststartgame()->set_gamelevel(level);
        const protocol::Msg_S2C started = ask(start);

        protocol::Msg_C2S settle = Request(protocol::REPORT_GAME_SETTLE_C2S);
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

void Measure(const char* what, std::span<const std::unique_ptr<Client>> clients)
{
    std::vector<std::future<std::vector<double>>> playing;
    const auto end = steady_clock::now() + length;
    for (const auto& client : clients)
        playing.push_back(std::async(std::launch::async, Play, std::ref(*client), end));
    std::vector<double> times;
    for (auto& player : playing)
        std::ranges::copy(player.get(), std::back_inserter(times));
    std::ranges::sort(times);
    std::printf("%s: median %.2f ms, 99 %% within %.2f ms, %.0f answers a second\n", what, times[times.size() / 2],
        times[times.size() * 99 / 100], static_cast<double>(times.size()) / length.count());
}

// ---- The strangers ----

std::string PhoneOf(int guesser, int number) { return std::to_string(13'800'000'000 + guesser * 100 + number); }

// Somebody whose password will be guessed
void Register(Client& client, const std::string& phone, const std::string& console)
{
    protocol::Msg_C2S code = Request(protocol::REQUEST_PHONE_CODE_C2S);
    code.mutable_requestphonecode()->set_phonenum(phone);
    client.Ask(code);
    protocol::Msg_C2S login = Request(protocol::REQUEST_LOGIN_C2S);
    login.mutable_requestlogin()->set_logintype(protocol::LOGIN_BY_PHONE_CODE);
    login.mutable_requestlogin()->set_phonenum(phone);
    login.mutable_requestlogin()->set_code(console.substr(console.size() - 6));
    client.Ask(login);
    client.Ask(code);
    protocol::Msg_C2S reset = Request(protocol::REQUEST_RESET_PSWD_C2S);
    reset.mutable_requestresetpswd()->set_phonenum(phone);
    reset.mutable_requestresetpswd()->set_code(console.substr(console.size() - 6));
    reset.mutable_requestresetpswd()->set_md5password(std::string(32, 'a'));
    client.Ask(reset);
}

void SignIn(Client& client, const std::string& phone, char password)
{
    protocol::Msg_C2S login = Request(protocol::REQUEST_LOGIN_C2S);
    login.mutable_requestlogin()->set_logintype(protocol::LOGIN_BY_PHONE_PASSWORD);
    login.mutable_requestlogin()->set_phonenum(phone);
    login.mutable_requestlogin()->set_md5password(std::string(32, password));
    client.Ask(login);
}

void Guess(Client& client, int guesser, const std::atomic<bool>& isOver)
{
    for (int i = 0; !isOver; ++i)
        SignIn(client, PhoneOf(guesser, i % phonesOfGuesser), 'b');
}

// One knows a password, one asks for codes to numbers that nobody has.
void Hurry(Client& client, int number, const std::atomic<bool>& isOver)
{
    protocol::Msg_C2S code = Request(protocol::REQUEST_PHONE_CODE_C2S);
    for (int64_t i = 0; !isOver; ++i) {
        code.mutable_requestphonecode()->set_phonenum(std::to_string((number + 1) * 100'000'000LL + i));
        if (number % 2)
            client.Ask(code);
        else
            SignIn(client, PhoneOf(0, 0), 'a');
    }
}

// One guest on some connections: the longest messages that are taken, one after another
void Flood(Client& client, const std::atomic<bool>& isOver)
{
    constexpr size_t longest = 65'000;
    protocol::Msg_C2S feedback = Request(protocol::REPORT_FEEDBACK_C2S),
                      stars = Request(protocol::SYNC_OFFLINE_FREE_GAME_STATUS_C2S);
    feedback.mutable_reportfeedback()->set_feedbacktype(protocol::PRODUCT_PROPOSAL);
    for (int i = 0; i < 900; ++i) {
        protocol::GameStatus& game = *stars.mutable_syncofflinefreegamestatus()->add_datas();
        game.set_gameid(1);
        while (game.threestarlevels_size() < int(longest / 900 / 2))
            game.add_threestarlevels(game.threestarlevels_size() % 20 + 1);
    }
    for (int i = 0; !isOver; ++i) {
        feedback.mutable_reportfeedback()->set_content(std::string(longest, char('a' + i % 26)));
        client.Ask(i % 2 ? feedback : stars);
    }
}

int Idle(int port)
{
    const int handle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address {};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    if (handle < 0 || connect(handle, reinterpret_cast<sockaddr*>(&address), sizeof address))
        throw std::runtime_error("an idle connection was refused");
    return handle;
}

int RunBench(std::span<char*>)
{
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("bench-server-" + std::to_string(getpid()));
    {
        std::string console;
        Server::Options options;
        options.folder = folder;
        options.console = [&](const std::string& line) { console = line; };
        const std::unique_ptr<Server> server = *Server::Start(options);

        // All who speak connect before the silent ones: the client cannot use sockets above the thousandth.
        std::vector<std::unique_ptr<Client>> clients, strangers;
        for (int i = 0; i < players; ++i)
            clients.emplace_back(std::make_unique<Client>(server->Port()))->SignIn("bench" + std::to_string(i));
        for (int i = 0; i < guessers; ++i) {
            strangers.push_back(std::make_unique<Client>(server->Port()));
            for (int phone = 0; phone < phonesOfGuesser; ++phone)
                Register(*strangers.back(), PhoneOf(i, phone), console);
        }
        Measure("64 clients", clients);
        std::atomic<bool> isOver = false;
        {
            std::vector<std::unique_ptr<Client>> hurried;
            std::vector<std::future<void>> hurrying;
            for (int i = 0; i < 2 * ofOneAccount; ++i)
                hurrying.push_back(std::async(std::launch::async, Hurry,
                    std::ref(*hurried.emplace_back(std::make_unique<Client>(server->Port()))), i, std::cref(isOver)));
            Measure("24 clients beside 150 who sign in to one account, and 150 who ask for codes",
                std::span(clients).first(fewPlayers));
            isOver = true;
            hurrying.clear(); // waits for them
            isOver = false;
        }

        std::vector<int> idle;
        for (int i = 0; i < idlers; ++i)
            idle.push_back(Idle(i % 2 ? server->Port() : server->SocketPort()));
        std::vector<std::future<void>> guessing;
        for (int i = 0; i < guessers; ++i)
            guessing.push_back(std::async(std::launch::async, Guess, std::ref(*strangers[i]), i, std::cref(isOver)));
        Measure("beside 4,000 idle connections and 16 who guess passwords", clients);
        isOver = true;
        guessing.clear(); // waits for them
        isOver = false;
        strangers[0]->SignIn("flood");
        for (int i = 0; i < flooders; ++i) {
            strangers[i]->token = strangers[0]->token;
            guessing.push_back(std::async(std::launch::async, Flood, std::ref(*strangers[i]), std::cref(isOver)));
        }
        Measure("24 clients beside them and one who sends all he may", std::span(clients).first(fewPlayers));
        isOver = true;
        for (const int handle : idle)
            close(handle);
    }
    std::filesystem::remove_all(folder);
    return 0;
}

const Command bench { "bench-server", "how long an answer takes while 64 clients settle games", RunBench };

}

}
