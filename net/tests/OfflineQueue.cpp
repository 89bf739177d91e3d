#include "net/OfflineManager.h"
#include "net/protocol/messages.pb.h"
#include "net/tests/Net.h"

using namespace protocol;

namespace {
Msg_C2S Music(bool isOn)
{
    Msg_C2S msg = MessageProcessor::Request(REPORT_USER_ACTION_C2S);
    ActionStatus& status = *msg.mutable_reportuseraction()->add_actions();
    status.mutable_action()->set_type(ACTION_SETTING_MUSIC);
    status.set_finish(isOn);
    return msg;
}
}

TEST_F(Net, WhatWasDoneInATunnelArrivesAfterwards)
{
    SignIn();
    const int64_t first = StartGame(), second = StartGame();
    const int64_t before = Gold();
    Reach(false);
    const Ref<OfflineManager> offline = OfflineManager::Instance();
    offline->SetMsg2File("Settle", ResultOf(first), true);
    MessageProcessor::SendHttpMessage(ResultOf(first)); // Tried once all the same
    MessageProcessor::SendHttpMessage(ResultOf(second, 1));
    offline->SetMsg2File("MusicAction", Music(false), true);
    offline->SetMsg2File("MusicAction", Music(true), true);
    EXPECT_EQ(Preferences::GetText("offlinedatakey" + *Session::userId),
        "#Settle" + std::to_string(first) + "1#Settle" + std::to_string(second) + "1#MusicAction1");

    const std::string token = *Session::token, user = *Session::userId;
    End();
    Start(); // The battery was empty.
    Session::token = token;
    Session::userId = user;
    Pass(0.1);
    EXPECT_TRUE(OfflineManager::Instance()->IsNeedUpLoadOfflineData());
    OfflineManager::Instance()->UploadOfflineData();
    EXPECT_TRUE(transport->sent.empty());

    Reach(true);
    server.GetTroubles().Add(
        { .kind = server::Trouble::Kind::LostAnswer, .message = REPORT_GAME_SETTLE_C2S, .times = 1 });
    OfflineManager::Instance()->UploadOfflineData();
    Pass(125);
    EXPECT_EQ(Gold(), before + 5 + 1);
    EXPECT_FALSE(OfflineManager::Instance()->IsNeedUpLoadOfflineData()); // It went again by itself, and counted once.
    for (const Msg_C2S& msg : transport->sent)
        EXPECT_TRUE(!msg.has_reportuseraction() || msg.reportuseraction().actions(0).finish());
    EXPECT_EQ(Sent(REQUEST_USER_INFO_C2S), 1);
    EXPECT_EQ(Sent(REQUEST_SOCKET_HOST_C2S), 1);

    OfflineManager::Instance()->UploadOfflineData();
    Pass(1);
    EXPECT_FALSE(OfflineManager::Instance()->IsNeedUpLoadOfflineData());
    EXPECT_FALSE(Preferences::Has("offlinedatakey" + user));
    EXPECT_EQ(Gold(), before + 5 + 1);
}

TEST_F(Net, WhatIsKeptForTheLongLivedConnectionWaitsForItsAnswerToo)
{
    SignIn();
    const Ref<OfflineManager> offline = OfflineManager::Instance();
    offline->SetMsg2File("MusicAction", Music(true), false);
    offline->UploadOfflineData(); // There is no connection yet.
    Pass(3);
    EXPECT_TRUE(offline->IsNeedUpLoadOfflineData());
    offline->UploadOfflineData(); // It has been asked for.
    Pass(1);
    EXPECT_FALSE(offline->IsNeedUpLoadOfflineData());
}

TEST_F(Net, OneChildsResultsAreNotAnothers)
{
    SignIn("ann");
    const std::string ann = *Session::userId;
    OfflineManager::Instance()->SetMsg2File("MusicAction", Music(true), true);
    SignIn("ben");
    EXPECT_FALSE(OfflineManager::Instance()->IsNeedUpLoadOfflineData());
    OfflineManager::Instance()->SetMsg2File("MusicAction", Music(false), true);
    Session::userId = ann;
    EXPECT_TRUE(OfflineManager::Instance()->GetMsgFromFile("MusicAction1")->reportuseraction().actions(0).finish());
}

TEST_F(Net, AStoredRequestThatThisAppCannotSendDoesNotHoldUpTheOthers)
{
    SignIn();
    const int64_t record = StartGame();
    Reach(false);
    OfflineManager::Instance()->SetMsg2File("MusicAction", Music(true), true);
    MessageProcessor::SendHttpMessage(ResultOf(record));
    Preferences::SetText("protocol.ReportUserAction_C2S", "deeds"); // as an older app knew it
    Pass(0.1);
    Reach(true);
    OfflineManager::Instance()->UploadOfflineData();
    Pass(0.1);
    EXPECT_EQ(Sent(REPORT_USER_ACTION_C2S), 0);
    EXPECT_EQ(Sent(REPORT_GAME_SETTLE_C2S), 1);
    EXPECT_FALSE(OfflineManager::Instance()->IsNeedUpLoadOfflineData());
}

TEST_F(Net, OnlyTheServersOwnWordTakesAResultOffTheDevice)
{
    SignIn();
    const int64_t before = Gold();
    using Kind = server::Trouble::Kind;
    for (const Kind kind : { Kind::EmptyAnswer, Kind::Garbage, Kind::CutAnswer, Kind::Refused }) {
        server.GetTroubles().Add({ .kind = kind, .message = REPORT_GAME_SETTLE_C2S, .times = 1 });
        MessageProcessor::SendHttpMessage(ResultOf(StartGame()));
        Pass(0.1);
        EXPECT_TRUE(OfflineManager::Instance()->IsNeedUpLoadOfflineData()) << int(kind);
        OfflineManager::Instance()->UploadOfflineData();
        Pass(3);
        EXPECT_FALSE(OfflineManager::Instance()->IsNeedUpLoadOfflineData()) << int(kind);
    }
    EXPECT_EQ(Gold(), before + 4 * 5);
}

TEST_F(Net, APlayWhoseStartNobodyAnsweredCountsOnceToo)
{
    SignIn();
    const int64_t before = Gold();
    for (int i = 0; i < 2; ++i) { // Neither takes the other's place on the device.
        Msg_C2S result = ResultOf(0);
        *result.mutable_requeststartgame() = StartOf(1, 1).requeststartgame();
        server.GetTroubles().Add(
            { .kind = server::Trouble::Kind::LostAnswer, .message = REPORT_GAME_SETTLE_C2S, .times = 1 });
        OfflineManager::Instance()->SendSafely("Settle", result);
        Pass(0.2);
    }
    const std::string token = *Session::token, user = *Session::userId;
    End();
    server.GetTroubles().Clear();
    Start();
    Session::token = token;
    Session::userId = user;
    Pass(0.1);
    OfflineManager::Instance()->UploadOfflineData();
    Pass(3);
    EXPECT_FALSE(OfflineManager::Instance()->IsNeedUpLoadOfflineData());
    EXPECT_EQ(Gold(), before + 2 * 5);
}
