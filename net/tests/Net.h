#pragma once
#include "net/Around.h"
#include "net/MessageProcessor.h"
#include "net/protocol/Messages.h"
#include "server/DirectTransport.h"
#include "stage/Scene.h"
#include "utils/Preferences.h"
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
        std::filesystem::remove_all(folder);
        Start();
    }
    ~Net() override
    {
        End();
        std::filesystem::remove_all(folder);
    }

    void Start()
    {
        Folders::SetData(folder);
        Preferences::Open(folder + "/preferences");
        MiscUtils::networkState = [this] { return isThere; };
        auto direct = std::make_unique<DirectTransport>(server);
        direct->SetReachable(isThere);
        transport = direct.get();
        Transport::Use(std::move(direct));
        MessageProcessor::CommonMessageEventBind();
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
        for (double end = now + seconds; now < end; now += 0.05)
            Scene::Frame(0.05);
        Preferences::Save();
    }

    void SignIn(const std::string& machine = "machine")
    {
        protocol::Msg_C2S msg;
        msg.set_protoid(protocol::REQUEST_LOGIN_C2S);
        msg.mutable_requestlogin()->set_logintype(protocol::LoginType(0));
        msg.mutable_requestlogin()->set_machinecode(machine);
        const protocol::Msg_S2C answer = Ask(msg);
        Session::token = answer.requestlogin().token();
        Session::userId = answer.requestlogin().simpleinfo().userid();
        EXPECT_NE(*Session::token, "");
    }
    // Waits for the answer, which must not be one that several screens hear.
    protocol::Msg_S2C Ask(const protocol::Msg_C2S& msg)
    {
        protocol::Msg_S2C answer;
        const Ref<Object> screen = Object::New("Screen", Scene::Root());
        MessageEventPoolManager::AddMessageListener(
            screen, protocol::ProtoId(AnswerOf(msg.protoid())), [&](const auto& came) { answer = came; });
        MessageProcessor::SendHttpMessage(msg);
        Pass(0.2);
        screen->Destroy();
        return answer;
    }

    const Path folder = std::filesystem::temp_directory_path() / ("net-" + std::to_string(getpid()));
    double now = 0;
    bool isThere = true;
    std::mt19937_64 random;
    DirectServer server { { .folder = folder + "/server" }, [this] { return 1'767'000'000'000 + int64_t(now * 1000); },
        [this] { return random(); } };
    DirectTransport* transport = nullptr;
};
