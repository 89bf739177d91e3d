/*
 * Runs the client against a real server::Server and against hostile peers, over real sockets and
 * in wall-clock time. The fixture starts the server, points the client's addresses at it and
 * installs WebTransport. Its tests start something, then call WaitFor, which runs frames until a
 * callback has changed a captured variable. The last part starts the test binary again as a player
 * process and kills it at random moments. Parent and player share only environment variables, a
 * folder and the server; the notes file in that folder gives the bounds for the coins finally
 * paid.
 */
#include "net/NetWorkConfigUtils.h"
#include "net/OSSUtils.h"
#include "net/OfflineManager.h"
#include "net/OfflineQueue.h"
#include "net/SocketClient.h"
#include "net/WebTransport.h"
#include "net/protocol/messages.pb.h"
#include "net/tests/Net.h"
#include "server/Server.h"
#include <arpa/inet.h>
#include <csignal>
#include <fstream>
#include <httplib.h>
#include <sys/wait.h>
#include <thread>

using namespace protocol;
using namespace std::chrono_literals;

namespace {

// The same app over real sockets, in real time.
class RealNetwork : public Net {
protected:
    RealNetwork()
    {
        // The server's uploadKey and the client's accessKeySecret hold the same text, so change
        // them together.
        server::Server::Options options;
        options.folder = folder + "/real";
        options.uploadKey = "real";
        OSSUtils::store = { .accessKeyId = "app", .accessKeySecret = "real" };
        auto started = server::Server::Start(options);
        real = std::move(*started);
        NetWorkConfigUtils::UseServer(real->Address());
        Transport::Use(std::make_unique<WebTransport>());
    }
    // Members of this class die after this body but before Net's destructor runs, so an End left
    // to Net would come when real is already gone.
    ~RealNetwork() override { End(); } // before the server

    // isSo runs once per round and before the clock is checked, so a condition that already holds
    // costs no frame, and one with side effects repeats them about every 5 ms. False means that it
    // was still not so after the given seconds.
    template <class F> bool WaitFor(F&& isSo, double seconds = 10)
    {
        for (const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds); !isSo();) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            std::this_thread::sleep_for(5ms);
            // The frame is told the same 5 ms that were slept, which keeps scene time roughly
            // level with real time.
            Scene::Frame(0.005);
        }
        return true;
    }
    void Login()
    {
        Msg_C2S msg = MessageProcessor::Request(REQUEST_LOGIN_C2S);
        msg.mutable_requestlogin()->set_logintype(LoginType(0));
        msg.mutable_requestlogin()->set_machinecode("machine");
        MessageProcessor::Await(Scene::Root(), msg, [this](const Msg_S2C& answer) {
            Session::token = answer.requestlogin().token();
            Session::userId = answer.requestlogin().simpleinfo().userid();
            host = answer.requestlogin().sockethost();
        });
        // The callback stores token and userId before host, so waiting for host covers all three.
        // ASSERT_TRUE returns from this function alone, which is why it must be void.
        ASSERT_TRUE(WaitFor([&] { return !host.empty(); }));
    }

    std::unique_ptr<server::Server> real;
    std::string host;
};

}

TEST_F(RealNetwork, RequestsPushesAndFilesArrive)
{
    Login();
    int games = 0, pushes = 0;
    MessageProcessor::RequestGameList(Scene::Root(), [&](const auto& list) { games = list.gamelist_size(); });
    EXPECT_TRUE(WaitFor([&] { return games > 0; }));

    SocketClient::Connect(host);
    MessageProcessor::SendMessage(SYSTEM_HEART_C2S);
    MessageEventPoolManager::RemoveCommonListener(ALERT_NEW_MESSAGE_S2C);
    MessageEventPoolManager::AddMessageListener(ALERT_NEW_MESSAGE_S2C, [&](const auto&) { ++pushes; });
    Msg_S2C push;
    push.set_protoid(ALERT_NEW_MESSAGE_S2C);
    // Each poll pushes once more, so the test does not depend on the first push finding the
    // connection ready, and pushes may end above 1. stoll throws unless userId begins with a
    // number.
    const auto isPushed = [&] {
        real->Push(std::stoll(*Session::userId), push);
        return pushes > 0;
    };
    EXPECT_TRUE(WaitFor(isPushed));
    real->CloseConnections();
    // Back to zero, so that pushes counted before the cut cannot satisfy the next wait.
    pushes = 0;
    EXPECT_TRUE(WaitFor([&] { // It comes back by itself, and says again who it is.
        MessageProcessor::SendMessage(SYSTEM_HEART_C2S);
        return isPushed();
    }));
    SocketClient::DestroySocket();

    const std::string file(5'000'000, 'f');
    std::string got;
    int status = 0, pieces = 0;
    bool isThere = false;
    OSSUtils::Upload("upload_file/a", file, UploadFileType::Music, [&](bool arrived) { isThere = arrived; });
    EXPECT_TRUE(WaitFor([&] { return isThere; }));
    // Skipping 1,000,000 of 5,000,000 bytes leaves the 4,000,000 that content-length must name in
    // each piece. The body is gathered through receive, while the second callback brings the
    // status at the end. Status 0 means "not yet" here, so a request that fails with 0 shows up as
    // a timeout.
    Transport::Current().Ask({ .url = real->Address() + "/tivora_app/upload_file/a",
                                 .headers = { { "Range", "bytes=1000000-" } },
                                 .receive =
                                     [&](const Transport::Answer& piece) {
                                         got += piece.body;
                                         ++pieces;
                                         EXPECT_EQ(piece.headers.at("content-length"), "4000000");
                                     } },
        [&](const Transport::Answer& answer) { status = answer.status; });
    EXPECT_TRUE(WaitFor([&] { return status != 0; }));
    EXPECT_EQ(status, 206);
    EXPECT_EQ(got, file.substr(1'000'000));
}

// Someone who is not our server: each ends within its time, and the app goes on.
TEST_F(RealNetwork, StrangersDoNotHoldUpTheApp)
{
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // The port is left at zero, so the system picks a free one; getsockname then reads back which
    // it was.
    sockaddr_in address { .sin_family = AF_INET, .sin_addr = { htonl(INADDR_LOOPBACK) } };
    socklen_t size = sizeof address;
    ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(listener, 8), 0);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    const std::string url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));

    struct Case {
        std::string says;
        int status;
    };
    // Status 0 is what a failed exchange reports: "half" brings 4 of the 100 promised bytes, and
    // the redirect to a file: address must give 0 rather than 302. The last row is well formed and
    // gives 200, which shows that the listener itself works.
    const Case cases[] = {
        { "", 0 }, // silence
        { "\xFF\xFE\0garbage\r\n\r\n", 0 },
        { "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf", 0 },
        { "HTTP/1.1 200 OK\r\nContent-Length: -5\r\n\r\n", 0 },
        { "HTTP/1.1 200 OK\r\nContent-Length: 99999999999999\r\n\r\nmore", 0 },
        { "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n", 0 },
        { "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok", 200 },
    };
    for (const Case& row : cases) {
        std::optional<Transport::Answer> answer;
        Transport::Current().Ask({ .url = url, .timeout = 0.5 }, [&](const Transport::Answer& came) { answer = came; });
        // accept blocks this thread and no frame runs meanwhile, so Ask has to start connecting by
        // itself.
        const int peer = accept(listener, nullptr, nullptr);
        // With MSG_NOSIGNAL, a client that has already hung up makes send fail instead of ending
        // the test process with SIGPIPE.
        send(peer, row.says.data(), row.says.size(), MSG_NOSIGNAL);
        EXPECT_TRUE(WaitFor([&] { return answer.has_value(); })) << row.says;
        // Closed only after the wait, so in the silent case it is the 0.5 s timeout that ends the
        // request, not a hang-up.
        close(peer);
        // A missing answer becomes -1, which matches no row and so fails.
        EXPECT_EQ(answer.value_or(Transport::Answer { .status = -1 }).status, row.status) << row.says;
    }

    SocketClient::Instance()->Init("127.0.0.1", ntohs(address.sin_port));
    const int peer = accept(listener, nullptr, nullptr);
    const auto before = std::chrono::steady_clock::now();
    // The peer has accepted but never writes, so this must not wait for incoming bytes. The 2 s
    // limit covers the frame after it as well.
    SocketClient::DestroySocket(); // while it waits for a word
    Scene::Frame(0.01);
    EXPECT_LT(std::chrono::steady_clock::now() - before, 2s);
    close(peer);
    close(listener);
}

// Whoever stands between a phone and its server has only a certificate of his own.
TEST_F(RealNetwork, NobodyListensInOnHttps)
{
    // The certificate names the host that is asked for and is valid from now for an hour, but it
    // is its own issuer. Only the missing trusted signature is left as a reason to refuse it.
    EVP_PKEY* key = EVP_RSA_gen(2048);
    X509* certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(certificate), "CN", MBSTRING_ASC,
        reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1, 0);
    X509_set_issuer_name(certificate, X509_get_subject_name(certificate));
    X509_set_pubkey(certificate, key);
    // Signing comes last because the signature covers the fields set above.
    X509_sign(certificate, key, EVP_sha256());
    httplib::SSLServer stranger(certificate, key);
    // Atomic, because the handler runs on the server's threads while the test reads the count on
    // its own.
    std::atomic<int> heard = 0;
    stranger.Post("/", [&](const httplib::Request&, httplib::Response&) { ++heard; });
    const int port = stranger.bind_to_any_port("127.0.0.1");
    std::thread listening([&] { stranger.listen_after_bind(); });

    const std::string url = "https://127.0.0.1:" + std::to_string(port);
    // The control: a client that checks nothing does get through and brings heard to 1. If heard
    // is still 1 at the end, the app's request never reached the handler, so its token was not
    // read there.
    httplib::SSLClient careless("127.0.0.1", port);
    careless.enable_server_certificate_verification(false);
    EXPECT_TRUE(careless.Post("/"));
    std::optional<Transport::Answer> answer;
    Transport::Current().Ask(
        { .url = url, .method = "POST", .body = "token" }, [&](const Transport::Answer& came) { answer = came; });
    EXPECT_TRUE(WaitFor([&] { return answer.has_value(); }));
    // A missing answer counts as 200 and therefore fails.
    EXPECT_EQ(answer.value_or(Transport::Answer { .status = 200 }).status, 0);
    EXPECT_EQ(heard, 1);
    // listen_after_bind returns only once the server is stopped, so join would hang if it came
    // first.
    stranger.stop();
    listening.join();
    X509_free(certificate);
    EVP_PKEY_free(key);
}

// ---- Real kills ----

namespace {

// Unset and empty look the same to callers, which is how PLAYER and LAST work as switches.
std::string Env(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

// The stream is flushed and closed before this returns, so a later SIGKILL cannot take the line
// back. Appending keeps the notes of earlier runs.
void Note(const std::string& line) { std::ofstream(Env("PLAYER") + "/notes", std::ios::app) << line << std::endl; }

// Sums 2 * star - 1 over the lines of one kind, so stars 1, 2 and 3 are worth 1, 3 and 5 coins.
// "won 1, kept 1, won 2" gives 4 for won and 1 for kept.
int64_t Coins(std::istream& notes, const std::string& kind)
{
    int64_t coins = 0, star = 0;
    for (std::string word; notes >> word >> star;)
        coins += word == kind ? 2 * star - 1 : 0;
    return coins;
}

// A child who plays without end, in a process of its own that the test below ends whenever it likes.
void Play()
{
    Folders::SetData(Env("PLAYER"));
    MiscUtils::networkState = [] { return true; };
    NetWorkConfigUtils::UseServer(Env("SERVER"));
    Preferences::Open(Env("PLAYER") + "/preferences");
    Session::token = Preferences::GetText("tk");
    Session::userId = Preferences::GetText("userId");

    const Ref<Object> game = Object::New("Game", Scene::Root());
    bool isPlaying = false;
    int star = 0;
    MessageEventPoolManager::AddMessageListener(game, REQUEST_START_GAME_S2C, [&](const Msg_S2C& msg) {
        // Runs through 1, 2, 3 and back to 1, so the results differ in worth.
        star = star % 3 + 1;
        // "won" is written before the result is handed over and "kept" only after SendHttpMessage
        // has returned, by which time the result must be stored. A kill between the two leaves a
        // "won" without its "kept"; swapping the lines would break the bounds in Killer.
        Note("won " + std::to_string(star));
        MessageProcessor::SendHttpMessage(Net::ResultOf(msg.requeststartgame().gamerecordid(), star));
        Note("kept " + std::to_string(star));
        isPlaying = false;
    });
    OfflineManager::Instance()->UploadOfflineData();
    // Without LAST this never ends by itself. With LAST no game is started, and the loop runs
    // until the offline queue is empty.
    for (const bool isLast = !Env("LAST").empty(); !isLast || !OfflineQueue::Current().Names().empty();) {
        // exchange marks the game as running in the same step, so no second one starts until the
        // listener clears the flag.
        if (!isLast && !std::exchange(isPlaying, true))
            MessageProcessor::SendHttpMessage(Net::StartOf(1, 1));
        std::this_thread::sleep_for(1ms);
        Scene::Frame(0.001);
        Preferences::Save();
    }
    Scene::EndRun();
}

// Built by hand inside a plain TEST, not through TEST_F, so that the player process can turn off
// to Play before any fixture or second server is made.
class Killer : public RealNetwork {
public:
    void TestBody() override
    {
        Login();
        const Path player = folder + "/player";
        Folders::SetData(player);
        Preferences::Open(player + "/preferences");
        Preferences::SetText("tk", *Session::token);
        Preferences::SetText("userId", *Session::userId);
        // Must reach the disk before the first player starts, since Play reads its token and
        // userId from this file instead of logging in.
        Preferences::Save();
        setenv("PLAYER", player.c_str(), 1);
        setenv("SERVER", real->Address().c_str(), 1);

        // fork copies only the calling thread, so the child goes straight on to exec the same
        // binary, with a filter that picks the Kills test. _exit is reached only if execl fails,
        // and it skips the cleanup that belongs to the parent.
        const auto play = [] {
            const pid_t process = fork();
            if (process == 0) {
                execl("/proc/self/exe", "player", "--gtest_brief=1", "--gtest_filter=Kills.*", nullptr);
                _exit(1);
            }
            return process;
        };
        for (int kill = 0; kill < (IsLong() ? 50 : 5); ++kill) {
            // Opened at its end, the file tells its size, or -1 while it does not exist, so in the
            // first run its mere appearance counts as growth.
            const auto noted = [&] { return std::ifstream(player + "/notes", std::ios::ate).tellg(); };
            const auto before = noted();
            const pid_t process = play();
            EXPECT_TRUE(WaitFor([&] { return noted() > before; }));
            std::this_thread::sleep_for(std::chrono::milliseconds(random() % 300));
            ::kill(process, SIGKILL);
            // Waiting makes sure the old player is gone before the next one opens the same folder.
            waitpid(process, nullptr, 0);
        }
        setenv("LAST", "1", 1);
        int status = 1;
        waitpid(play(), &status, 0);
        // Both variables go away again, or later code in this process would take itself for the
        // player.
        unsetenv("LAST");
        unsetenv("PLAYER");
        EXPECT_EQ(status, 0);

        int64_t coins = -1;
        EXPECT_TRUE(WaitFor([&] { return (coins = Gold()) >= 0; }));
        std::ifstream kept(player + "/notes"), won(player + "/notes");
        // With notes "won 1, kept 1, won 2" the server may show 1 to 4 coins: fewer means a lost
        // result, more means one paid twice. This counts on a user who began with none.
        const int64_t least = Coins(kept, "kept"), most = Coins(won, "won"); // It may be killed while it stores one.
        EXPECT_GT(least, 0);
        EXPECT_GE(coins, least);
        EXPECT_LE(coins, most);
    }
};

}

TEST(Kills, NoResultIsLostOrPaidTwiceHoweverOften)
{
    if (!Env("PLAYER").empty())
        return Play(); // Another process tests this one.
    Killer().TestBody();
}
