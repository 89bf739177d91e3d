// ./run bench-stranger: one stranger with 60 connections tries each kind of message for some seconds, while a family
// plays on. Tells how long the family waits, what the server takes of memory and disk, and whether a figure of the
// family has changed.
#include "net/protocol/Messages.h"
#include "server/Server.h"
#include "server/Store.h"
#include "server/Uploads.h"
#include "tools/server/Client.h"
#include "utils/Command.h"
#include "utils/Files.h"
#include <atomic>
#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <future>
#include <httplib.h>
#include <random>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace server {

using namespace std::chrono;

namespace {

constexpr int connections = 60;
constexpr const char *ofFamily = "203.0.113.5", *ofStranger = "198.51.100.7", *key = "key";

protocol::Msg_C2S Request(protocol::ProtoId id, const std::string& body = "{}")
{
    protocol::Msg_C2S request;
    if (google::protobuf::Message* message = AddBody(request, id); message && !FromJson(body, *message))
        throw std::runtime_error("no body of " + NameOf(id) + ": " + body);
    return request;
}

// ---- The server, in a process of its own: so it can be weighed ----

struct Guarded {
    Guarded()
        : process(fork())
    {
        if (process == 0)
            Serve();
        for (int i = 0; i < 200 && !port; ++i) {
            std::this_thread::sleep_for(milliseconds(50));
            std::ifstream(folder + "/port") >> port;
        }
        if (!port)
            throw std::runtime_error("the server did not start");
    }
    ~Guarded()
    {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        std::filesystem::remove_all(folder);
    }

    size_t MostMegabytes() const // since the last time
    {
        std::ifstream status("/proc/" + std::to_string(process) + "/status");
        for (std::string word; status >> word;)
            if (size_t kilobytes; word == "VmHWM:" && status >> kilobytes) {
                std::ofstream("/proc/" + std::to_string(process) + "/clear_refs") << 5;
                return kilobytes >> 10;
            }
        return 0;
    }
    double ProcessorSeconds() const
    {
        clockid_t clock;
        timespec time {};
        if (!clock_getcpuclockid(process, &clock))
            clock_gettime(clock, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    }
    double MegabytesOnDisk() const
    {
        uintmax_t bytes = 0;
        std::error_code isGone;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder, isGone))
            if (file.is_regular_file(isGone))
                bytes += file.file_size(isGone);
        return double(bytes) / (1 << 20);
    }

    const std::string folder =
        (std::filesystem::temp_directory_path() / ("stranger-" + std::to_string(getpid()))).string();
    const pid_t process;
    int port = 0;

private:
    [[noreturn]] void Serve() const
    {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        Server::Options options;
        options.folder = folder;
        options.uploadKey = key;
        options.console = [](const std::string&) {};
        const auto server = Server::Start(options);
        if (!server)
            std::fprintf(stderr, "%s\n", server.error().text.c_str());
        for (;;)
            pause();
    }
};

// ---- The family ----

struct Family {
    explicit Family(int port)
        : client(port)
    {
        client.address = ofFamily;
        client.SignIn("child");
        Ask(protocol::REPORT_USER_ACTION_C2S, R"({"actions": [{"action": {"type": 26}, "finish": true}]})");
        const auto play = [&](const protocol::TaskItem& item, const char* mode) {
            const std::string place = std::to_string(item.recordid()), game = std::to_string(item.gameid());
            const auto started = Ask(protocol::REQUEST_START_GAME_C2S,
                R"({"gameId": )" + game + R"(, "gameMode": )" + mode + R"(, "taskRecordId": )" + place + "}");
            Ask(protocol::REPORT_GAME_SETTLE_C2S,
                R"({"gameId": )" + game + R"(, "gameLevel": 1, "gameMode": )" + mode + R"(, "gameRecordId": )"
                    + std::to_string(started.requeststartgame().gamerecordid())
                    + R"(, "star": 2, "success": true, "playTime": 60, "score": 5})");
        };
        const auto day = Ask(protocol::REQUEST_TASK_LIST_C2S).requesttasklist();
        for (const protocol::TaskItem& item : day.tasks().items())
            play(item, "2");
        const auto camp = Ask(protocol::REQUEST_TRAINING_CAMP_TASK_LIST_C2S, R"({"trainingCampEnum": 1})");
        for (const protocol::TaskItem& item : camp.requesttrainingcamptasklist().taskitem())
            play(item, "3");
        Figures(); // Reading a report ends its day.
    }

    protocol::Msg_S2C Ask(protocol::ProtoId id, const std::string& body = "{}")
    {
        const auto begun = steady_clock::now();
        const std::optional<protocol::Msg_S2C> answer = client.Ask(Request(id, body));
        waited.push_back(duration<double, std::milli>(steady_clock::now() - begun).count());
        if (!answer)
            ++unanswered;
        return answer.value_or(protocol::Msg_S2C());
    }

    std::string Figures()
    {
        std::string all;
        for (const auto& [id, body] :
            { std::pair(protocol::REQUEST_USER_INFO_C2S, "{}"), { protocol::REQUEST_USER_REPORT_C2S, R"({"days": 1})" },
                { protocol::REQUEST_TRAINING_CAMP_REPORT_C2S, R"({"trainingCampEnum": 1, "days": 1})" },
                { protocol::REQUEST_USER_DATE_TRAINING_STATUS_C2S, "{}" },
                { protocol::REQUEST_FREE_GAME_STATUS_C2S, "{}" },
                { protocol::REQUEST_USER_TRAINING_ABILITY_C2S, R"({"ability": 10, "num": 4})" },
                { protocol::REQUEST_TASK_LIST_C2S, "{}" } })
            all += ToJson(Ask(id, body)) + "\n";
        return all;
    }

    Client client;
    std::vector<double> waited; // milliseconds
    int unanswered = 0;
};

// ---- The stranger ----

// All that a message may hold: long texts, long lists, the numbers of others
void Fill(google::protobuf::Message& message, std::mt19937& random, int longestText, int longestList)
{
    using google::protobuf::FieldDescriptor;
    const google::protobuf::Reflection& write = *message.GetReflection();
    const google::protobuf::Descriptor& type = *message.GetDescriptor();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor* field = type.field(i);
        for (int count = field->is_repeated() ? longestList : 1; count > 0; --count) {
            const int number = int(random() % (random() % 2 ? 10 : 5000));
            const auto set = [&](auto one, auto add, auto value) {
                field->is_repeated() ? (write.*add)(&message, field, value) : (write.*one)(&message, field, value);
            };
            using R = google::protobuf::Reflection;
            switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                set(&R::SetInt32, &R::AddInt32, number);
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                set(&R::SetInt64, &R::AddInt64, int64_t(number));
                break;
            case FieldDescriptor::CPPTYPE_BOOL:
                set(&R::SetBool, &R::AddBool, number % 2 == 0);
                break;
            case FieldDescriptor::CPPTYPE_FLOAT:
                set(&R::SetFloat, &R::AddFloat, float(number));
                break;
            case FieldDescriptor::CPPTYPE_DOUBLE:
                set(&R::SetDouble, &R::AddDouble, double(number));
                break;
            case FieldDescriptor::CPPTYPE_ENUM:
                set(&R::SetEnum, &R::AddEnum, field->enum_type()->value(number % field->enum_type()->value_count()));
                break;
            case FieldDescriptor::CPPTYPE_STRING:
                set(&R::SetString, &R::AddString,
                    std::to_string(13'800'000'000 + number) + std::string(random() % (longestText + 1), 'x'));
                break;
            case FieldDescriptor::CPPTYPE_MESSAGE:
                Fill(field->is_repeated() ? *write.AddMessage(&message, field) : *write.MutableMessage(&message, field),
                    random, longestText, longestList);
                break;
            default:
                break;
            }
        }
    }
}

protocol::Msg_C2S Hostile(int id, std::mt19937& random)
{
    constexpr size_t longest = 32'000;
    const bool isReport =
        id == protocol::REPORT_USER_SURVEY_RESULT_C2S || id == protocol::REQUEST_USER_SURVEY_REPORT_C2S;
    for (int text = random() % 2 ? 10
             : isReport          ? 16'000
                                 : 4'000,
             list = random() % 2 ? 100 : 3;
         ; text /= 2, list = list / 2 + 1) {
        protocol::Msg_C2S request;
        if (google::protobuf::Message* body = AddBody(request, id))
            Fill(*body, random, text, list);
        if (request.ByteSizeLong() < longest)
            return request;
    }
}

// What some of its accounts may have gathered in months: every question searches it.
void RememberOldPlays(const std::string& folder)
{
    Store store(folder + "/server.db"); // The running server has it open, too.
    store.Begin();
    store.Run("WITH RECURSIVE number(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM number WHERE n < 20000) "
              "INSERT INTO play(user, game, level, mode, slot, isTeach, started, settled, star) "
              "SELECT user.id, n % 40, 1, 1, 0, 0, 1000 * (strftime('%s', 'now') - 600 * n), 1, 3 FROM number, user "
              "WHERE user.id BETWEEN 2 AND 9 ORDER BY user.id");
    store.Run("INSERT INTO skill SELECT id, 1, 20000, 9000, 9000, 9000, 9000, 9000, 9000 FROM user "
              "WHERE id BETWEEN 2 AND 9");
    store.Commit();
}

using Deed = std::function<void(Client& client, std::mt19937& random)>;

void SendAll(Client& client, std::mt19937& random, int id)
{
    const auto answer = client.Ask(Hostile(id, random));
    if (answer && answer->has_commonresult() && !answer->commonresult().success()
        && ErrorCodeOf(answer->commonresult()) == protocol::ERROR_LOGIN_TOKEN_EXPIRED)
        try {
            client.SignIn("stranger" + std::to_string(random()));
        } catch (const std::runtime_error&) { // It has made too many accounts.
        }
}

void SendPicture(Client& client, std::mt19937& random)
{
    const std::string path = "/tivora_app/upload_file/feedback/" + std::to_string(random()) + ".jpg";
    const WebRequest request { "PUT", path, "", { { "Content-Type", "image/jpg" } } };
    httplib::Client http("127.0.0.1", client.port);
    http.Put(path,
        { { "Authorization", "OSS app:" + UploadSignature(request, key) }, { "X-Forwarded-For", ofStranger } },
        std::string(8 << 20, 'x'), "image/jpg");
}

// Says it on and on, and hears nothing.
void HearNothing(const Client& client, const std::string& body, size_t length)
{
    const std::string request = "POST /gate/app/post1 HTTP/1.1\r\nX-Forwarded-For: " + std::string(ofStranger)
        + "\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + body;
    sockaddr_in address {};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(client.port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int handle = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (!connect(handle, reinterpret_cast<sockaddr*>(&address), sizeof address))
        for (int times = 0; times < 50; ++times)
            if (send(handle, request.data(), request.size(), MSG_NOSIGNAL | MSG_DONTWAIT) <= 0)
                break;
    std::this_thread::sleep_for(milliseconds(200));
    close(handle);
}

std::vector<std::pair<std::string, Deed>> Deeds()
{
    std::vector<std::pair<std::string, Deed>> deeds;
    for (int id = protocol::SYSTEM_HEART_C2S + 1; id <= protocol::ProtoId_MAX; ++id)
        if (AnswerOf(id))
            deeds.emplace_back(NameOf(id), [id](Client& client, std::mt19937& random) { SendAll(client, random, id); });
    deeds.emplace_back("pictures", SendPicture);
    deeds.emplace_back("messages without an end",
        [](Client& client, std::mt19937&) { HearNothing(client, std::string(900'000, 'x'), 1'000'000); });
    deeds.emplace_back("answers that nobody reads", [](Client& client, std::mt19937& random) {
        const std::string body = client.Pack(Hostile(protocol::REPORT_FEEDBACK_C2S, random)); // It comes back refused.
        HearNothing(client, body, body.size());
    });
    return deeds;
}

struct Sum {
    std::vector<double> waited;
    size_t memory = 0;
    int changed = 0;
};

void Try(const std::string& name, const Deed& deed, double seconds, Sum& sum)
{
    const Guarded server;
    Family family(server.port);
    const std::string before = family.Figures();
    std::vector<std::unique_ptr<Client>> strangers;
    for (int i = 0; i < connections; ++i) {
        Client& one = *strangers.emplace_back(std::make_unique<Client>(server.port));
        one.address = ofStranger;
        one.SignIn("stranger" + std::to_string(i));
    }
    RememberOldPlays(server.folder);

    std::atomic<bool> isOver = false;
    std::atomic<int> times = 0;
    const double processor = server.ProcessorSeconds(), disk = server.MegabytesOnDisk();
    std::vector<std::future<void>> trying;
    for (int i = 0; i < connections; ++i)
        trying.push_back(std::async(std::launch::async, [&, i] {
            setpriority(PRIO_PROCESS, 0, 19); // This thread; a stranger has a machine of its own.
            std::mt19937 random { unsigned(i) };
            for (; !isOver; ++times)
                deed(*strangers[i], random);
        }));
    family.waited.clear();
    for (const auto begun = steady_clock::now(); duration<double>(steady_clock::now() - begun).count() < seconds;) {
        family.Ask(protocol::REQUEST_TASK_LIST_C2S);
        family.Ask(protocol::REQUEST_USER_INFO_C2S);
        std::this_thread::sleep_for(milliseconds(5));
    }
    isOver = true;
    const double used = server.ProcessorSeconds() - processor;
    trying.clear(); // waits for them

    std::vector<double> waited = std::exchange(family.waited, {});
    std::ranges::copy(waited, std::back_inserter(sum.waited));
    std::ranges::sort(waited);
    const size_t memory = server.MostMegabytes();
    sum.memory = std::max(sum.memory, memory);
    const std::string after = family.Figures();
    const bool isHurt = after != before || family.unanswered;
    sum.changed += isHurt;
    std::printf("%-52s %5.1f ms %5.1f ms %5.0f ms %7d %6.2f ms %5zu MB %+5.0f MB%s\n", name.c_str(),
        waited[waited.size() / 2], waited[waited.size() * 99 / 100], waited.back(), +times,
        1000 * used / std::max(+times, 1), memory, server.MegabytesOnDisk() - disk, isHurt ? "  HURT" : "");
    if (after != before)
        std::printf("The family's figures were\n%sand are\n%s", before.c_str(), after.c_str());
    std::fflush(stdout);
}

int RunBench(std::span<char*> arguments)
{
    const double seconds = arguments.empty() ? 3 : std::max(std::atof(arguments[0]), 0.1);
    const std::string only = arguments.size() > 1 ? arguments[1] : "";
    std::printf("%-52s %8s %8s %8s %7s %9s %8s %8s\n", "The family waits", "median", "99 %", "longest", "tried",
        "processor", "memory", "disk");
    Sum sum;
    for (const auto& [name, deed] : Deeds())
        if (name.find(only) != name.npos)
            Try(name, deed, seconds, sum);
    if (sum.waited.empty())
        return 2;
    std::ranges::sort(sum.waited);
    std::printf("99 %% of the family's answers came within %.1f ms. The server took %zu MB at most.\n%s\n",
        sum.waited[sum.waited.size() * 99 / 100], sum.memory,
        sum.changed ? "The family was hurt."
                    : "Not a figure of the family has changed, and each question was answered.");
    return sum.changed != 0;
}

const Command bench { "bench-stranger",
    "[SECONDS [PART OF A NAME]]  how a family fares beside a stranger who tries each kind of message", RunBench };

}

}
