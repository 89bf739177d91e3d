#pragma once
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "net/protocol/messages.pb.h"
#include "stage/Scene.h"
#include "tools/server/WatchedTransport.h"
#include "utils/Folders.h"
#include "utils/MiscUtils.h"
#include "utils/Preferences.h"
#include "utils/Session.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <random>

inline bool IsLong() { return std::getenv("LONG"); }

// The app's side and the server's, joined without a socket, on the scene's clock.
class Net : public testing::Test {
protected:
    explicit Net(uint64_t seed = 1)
        : random(seed)
    {
        Start();
    }
    ~Net() override
    {
        End();
        std::filesystem::remove_all(folder);
    }

    virtual void Start()
    {
        Folders::SetData(folder);
        Preferences::Open(folder + "/preferences");
        MiscUtils::networkState = [this] { return isThere; };
        auto direct = std::make_unique<server::WatchedTransport>(server);
        direct->SetReachable(isThere);
        transport = direct.get();
        Transport::Use(std::move(direct));
        gold = -1;
        Scene::Frame(0.01);
    }
    // As when the app is killed: what it has not written is gone.
    void End() { Scene::EndRun(); }

    void Reach(bool isReachable)
    {
        isThere = isReachable;
        transport->SetReachable(isReachable);
    }
    void Pass(double seconds)
    {
        const double step = seconds > 20 ? 0.25 : 0.05;
        for (double end = now + seconds; now < end; now += step)
            Scene::Frame(step);
        Preferences::Save();
    }

    void SignIn(const std::string& machine = "machine")
    {
        protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_LOGIN_C2S);
        msg.mutable_requestlogin()->set_logintype(protocol::LoginType(0));
        msg.mutable_requestlogin()->set_machinecode(machine);
        const protocol::Msg_S2C answer = Ask(msg);
        Session::token = answer.requestlogin().token();
        Session::userId = answer.requestlogin().simpleinfo().userid();
        EXPECT_NE(*Session::token, "");
    }
    // Waits for the answer.
    protocol::Msg_S2C Ask(const protocol::Msg_C2S& msg)
    {
        protocol::Msg_S2C answer;
        const Ref<Object> screen = Object::New("Screen", Scene::Root());
        MessageProcessor::Await(
            screen, msg, [&](const auto& came) { answer = came; }, nullptr, { .how = Asking::InTurn });
        Pass(patience);
        screen->Destroy();
        return answer;
    }

    // How often this was sent.
    int Sent(protocol::ProtoId id) const
    {
        return int(std::ranges::count(transport->sent, id, [](const auto& msg) { return msg.protoid(); }));
    }
    int64_t StartGame(int game = 1, int level = 1)
    {
        return Ask(StartOf(game, level)).requeststartgame().gamerecordid();
    }

public:
    static protocol::Msg_C2S StartOf(int game, int level)
    {
        protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_START_GAME_C2S);
        msg.mutable_requeststartgame()->set_gameid(game);
        msg.mutable_requeststartgame()->set_gamelevel(level);
        msg.mutable_requeststartgame()->set_gamemode(protocol::GAME_MODE_FREE);
        return msg;
    }
    static protocol::Msg_C2S ResultOf(int64_t record, int star = 3, int game = 1, int level = 1)
    {
        protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REPORT_GAME_SETTLE_C2S);
        protocol::ReportGameSettle_C2S& settle = *msg.mutable_reportgamesettle();
        settle.set_gameid(game);
        settle.set_gamelevel(level);
        settle.set_gamemode(protocol::GAME_MODE_FREE);
        settle.set_gamerecordid(record);
        settle.set_star(star);
        settle.set_success(true);
        settle.set_playtime(30);
        settle.set_isteach(false); // as games write it, though it is so by default
        return msg;
    }

protected:
    int64_t Gold()
    {
        protocol::Msg_C2S msg = MessageProcessor::Request(protocol::REQUEST_REFRESH_CLIENT_CACHE_C2S);
        msg.mutable_requestrefreshclientcache()->add_caches(protocol::CACHE_TYPE_GOLD_NUM);
        MessageProcessor::SendHttpMessage(msg);
        Pass(0.2);
        return std::exchange(gold, -1);
    }

    static inline int64_t gold = -1;
    static inline const MessageProcessor::Arrival goldTold { protocol::REQUEST_REFRESH_CLIENT_CACHE_S2C,
        [](const auto& msg) { gold = std::atoll(msg.requestrefreshclientcache().datas(0).result().c_str()); } };

    static Path EmptyFolder()
    {
        const Path folder = std::filesystem::temp_directory_path() / ("net-" + std::to_string(getpid()));
        std::filesystem::remove_all(folder);
        return folder;
    }

    const Path folder = EmptyFolder();
    double now = 0, patience = 0.2;
    bool isThere = true;
    std::mt19937_64 random;
    server::DirectServer server { { .folder = folder + "/server", .uploadKey = "net" },
        [this] { return 1'767'000'000'000 + int64_t(now * 1000); }, [this] { return random(); } };
    server::WatchedTransport* transport = nullptr;
};
