#include "net/SocketClient.h"
#include "framework/Native.h"
#include "framework/ShareManager.h"
#include "net/NetWorkConfigUtils.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/protocol/messages.pb.h"
#include "net/tests/Net.h"

using namespace protocol;

namespace {

// The other end of the connection, as bad as a test wants it.
struct Line : Transport {
    struct End : Wire {
        explicit End(Line& line)
            : line(line)
        {
        }
        bool Connect() override
        {
            line.connects.push_back(Clock::real);
            line.toSend.clear();
            return isOpen = line.isThere;
        }
        int Send(std::string_view bytes) override
        {
            if (!isOpen || line.takes == 0)
                return -1;
            const size_t count = std::min(bytes.size(), size_t(line.takes));
            line.sent += bytes.substr(0, count);
            return int(count);
        }
        int Receive(char* into, int count) override
        {
            const size_t taken = line.toSend.copy(into, std::min(size_t(count), size_t(line.gives)));
            line.toSend.erase(0, taken);
            return taken ? int(taken) : isOpen && !line.hangsUp ? 0 : -1;
        }
        void Close() override { isOpen = false; }
        Line& line;
        bool isOpen = false;
    };
    void Ask(Request, Answered) override { }
    std::shared_ptr<Wire> MakeWire(const std::string&, int) override { return std::make_shared<End>(*this); }
    bool HasThreads() const override { return false; }
    void Update() override { }

    bool isThere = true, hangsUp = false;
    int takes = 1000, gives = 1000; // bytes at once
    std::vector<double> connects;
    std::string sent, toSend;
};

std::string Frame(const Msg_S2C& msg)
{
    const std::string body = ProtobufSerilizer::Serialize(msg).value();
    std::string frame;
    for (int shift = 24; shift >= 0; shift -= 8)
        frame += char(body.size() >> shift);
    return frame + body;
}

class Socket : public Net {
protected:
    Socket()
    {
        auto made = std::make_unique<Line>();
        line = made.get();
        Transport::Use(std::move(made));
        screen = Object::New("Screen", Scene::Root());
        MessageEventPoolManager::AddMessageListener(screen, REQUEST_GAME_LIST_S2C, [this](const auto&) { ++heard; });
        list.set_protoid(REQUEST_GAME_LIST_S2C);
        list.mutable_requestgamelist()->add_gamelist()->set_ability(ABILITY_FOCUS);
    }
    std::vector<int> SentIds()
    {
        std::vector<int> ids;
        for (size_t at = 0; at + 4 <= line->sent.size();) {
            const size_t length = size_t(uint8_t(line->sent[at + 2])) << 8 | uint8_t(line->sent[at + 3]);
            Msg_C2S msg;
            EXPECT_TRUE(msg.ParseFromString(line->sent.substr(at + 4, length)));
            ids.push_back(msg.protoid());
            at += 4 + length;
        }
        return ids;
    }
    Line* line;
    Ref<Object> screen;
    Msg_S2C list;
    int heard = 0;
};

}

TEST_F(Socket, FramesMayComeInAnyPiecesAndNonsenseEndsTheConnection)
{
    SocketClient::Connect("127.0.0.1:7000");
    Pass(0.1);
    line->gives = 1;
    line->toSend = std::string(4, '\0') + Frame(list) + Frame(list);
    Pass(0.2);
    EXPECT_EQ(heard, 2);

    struct Case {
        std::string bytes;
        bool endsIt;
    };
    for (const auto& [bytes, endsIt] : { Case { std::string("\0\0\0\3???", 7), false },
             Case { "\xFF\xFF\xFF\xFF", true }, Case { "HTTP/1.1 400 Bad Request", true } }) {
        heard = 0;
        const size_t before = line->connects.size();
        line->toSend = bytes;
        Pass(35);
        EXPECT_EQ(line->connects.size() - before, endsIt) << bytes;
        line->toSend = Frame(list);
        Pass(0.1);
        EXPECT_EQ(heard, 1) << bytes;
    }
}

TEST_F(Socket, WhatCouldNotBeSentGoesInItsOrderOverTheNextConnection)
{
    SocketClient::Connect("127.0.0.1:7000");
    Pass(11);
    line->sent.clear();
    line->takes = 0;
    line->isThere = false;
    for (const ProtoId id : { REPORT_SHARE_C2S, REQUEST_USER_ANSWER_C2S, REPORT_SHARE_C2S })
        MessageProcessor::SendMessage(id);
    Pass(1);
    line->takes = 5; // The frames go in pieces.
    line->isThere = true;
    Pass(3);
    EXPECT_THAT(SentIds(), testing::ElementsAre(REPORT_SHARE_C2S, REQUEST_USER_ANSWER_C2S, REPORT_SHARE_C2S));

    line->sent.clear();
    SocketClient::GetSocketClient()->PauseThread();
    MessageProcessor::SendMessage(REPORT_SHARE_C2S);
    Pass(60);
    EXPECT_EQ(line->sent, "");
    SocketClient::GetSocketClient()->ContinueThread();
    Pass(0.1);
    EXPECT_THAT(SentIds(), testing::ElementsAre(REPORT_SHARE_C2S));
    Pass(10);
    EXPECT_THAT(SentIds(), testing::ElementsAre(REPORT_SHARE_C2S, SYSTEM_HEART_C2S));
}

TEST_F(Socket, WhatWasSharedIsReportedAndToldOnceToWhoWaits)
{
    SocketClient::Connect("127.0.0.1:7000");
    Pass(11);
    line->sent.clear();
    ShareManager::shareComponent = "Painting";
    ShareManager::WechatShareText(ShareManager::WechatShareScene::Friend, "Look!");
    int told = 0;
    for (int i = 0; i < 2; ++i)
        ShareManager::SetShareWechatCallBack([&](WechatErrorCode) { ++told; });
    const auto answer = [&](const char* method, const char* text) {
        Native::Answer("ShareManager", method, text);
        Native::Deliver();
        Pass(0.1);
        return told;
    };
    EXPECT_EQ(answer("WechatCallBack", "-2"), 0);
    EXPECT_EQ(answer("QQCallBack", "3"), 0);
    EXPECT_EQ(line->sent, "");
    EXPECT_EQ(answer("WechatCallBack", "Success"), 2);
    EXPECT_EQ(answer("WechatCallBack", "0"), 2);
    EXPECT_THAT(line->sent, testing::HasSubstr("Painting"));
    EXPECT_THAT(SentIds(), testing::ElementsAre(REPORT_SHARE_C2S, REPORT_SHARE_C2S));
}

TEST_F(Socket, AServerThatIsGoneOrHangsUpIsAskedMoreAndMoreSeldom)
{
    for (const bool hangsUp : { false, true }) {
        line->isThere = hangsUp;
        line->hangsUp = hangsUp;
        line->connects.clear();
        SocketClient::Connect("127.0.0.1:7000");
        Pass(100);
        std::vector<int> pauses;
        for (size_t i = 1; i < line->connects.size(); ++i)
            pauses.push_back(int(std::lround(line->connects[i] - line->connects[i - 1])));
        EXPECT_THAT(pauses, testing::ElementsAre(1, 2, 4, 8, 16, 30, 30));
    }
}

TEST_F(Net, ThePushOfAnotherLoginArrivesAndALogoutEndsTheConnection)
{
    SignIn("phone");
    MessageProcessor::SendHttpMessage(REQUEST_SOCKET_HOST_C2S);
    Pass(11); // The first beat tells who is on the line.
    int pushes = 0;
    MessageEventPoolManager::RemoveCommonListener(ALERT_SINGLE_SIGN_ON_S2C);
    MessageEventPoolManager::AddMessageListener(ALERT_SINGLE_SIGN_ON_S2C, [&](const auto&) { ++pushes; });
    Msg_S2C push;
    push.set_protoid(ALERT_SINGLE_SIGN_ON_S2C);
    server.Push(std::stoll(*Session::userId), push);
    Pass(0.1);
    EXPECT_EQ(pushes, 1);
    SocketClient::DestroySocket();
    EXPECT_FALSE(SocketClient::GetSocketClient());
    server.Push(std::stoll(*Session::userId), push);
    Pass(0.1);
    EXPECT_EQ(pushes, 1);
}
