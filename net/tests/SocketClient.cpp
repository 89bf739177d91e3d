#include "net/tests/Socket.h"

using namespace protocol;

TEST_F(Socket, FramesMayComeInAnyPiecesAndNonsenseEndsTheConnection)
{
    SocketClient::Connect("127.0.0.1:7000");
    Pass(0.1);
    line->gives = 1;
    line->toSend = std::string(4, '\0') + FrameOf(list) + FrameOf(list);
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
        line->toSend = FrameOf(list);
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

    SocketClient::GetSocketClient()->CloseSocket();
    Pass(60);
    EXPECT_EQ(SocketClient::GetSocketClient()->isConnected(), -1);
    SocketClient::GetSocketClient()->ContinueThread();
    Pass(0.1);
    EXPECT_EQ(SocketClient::GetSocketClient()->isConnected(), 1);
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
