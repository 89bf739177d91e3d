/*
 * Checks which addresses and frames the client builds, and what becomes of a request when the
 * network or the server fails it. Most tests sign in, then set a trouble for one message type or
 * cut the network with Reach. They ask, let time go by with Pass, and compare what the callbacks
 * have counted or appended to a string. Asking in turn, asking until answered and asking by
 * default are held to different time limits. A waiter object owns each question, and destroying it
 * ends the waiting.
 */
#include "net/NetWorkConfigUtils.h"
#include "net/protocol/messages.pb.h"
#include "net/tests/Net.h"

using namespace protocol;
using Kind = server::Trouble::Kind;

namespace {

Ref<Object> Wait() { return Object::New("Waiter", Scene::Root()); }

}

TEST(Addresses, FollowTheChannelAndTheStatusOfTheServer)
{
    // Plain words stand in for hosts, so each expected address shows which one was chosen.
    NetWorkConfigUtils::hosts = { "production", "test", "other", "status", "files", "store" };
    struct Case {
        const char* channel;
        bool isLin;
        const char *requests, *status;
    };
    // isLin changes the host only in the "own" rows; for "Test" it is true and the test host is
    // still expected.
    for (const auto& [channel, isLin, requests, status] :
        std::initializer_list<Case> { { "own", false, "production/gate/app/post", "status/status/server/status" },
            { "own", true, "other/gate/app/post", "status/status/server/status" },
            { "Test", true, "test/kobu/gate/app/post", "test/kobu/server" },
            { "PreAndroid", false, "test/kobu/gate/app/post", "test/kobu/server" } }) {
        MiscUtils::SetChannel(channel);
        NetWorkConfigUtils::isLin = isLin;
        EXPECT_EQ(NetWorkConfigUtils::HttpServerStatuUrl(), status);
        // The address ends in a number that may differ from call to call, hence the many draws.
        // Clamping and printing it again catches a wrong range and odd spelling at once: "0" would
        // come back as "1", "501" as "500" and "007" as "7".
        for (int i = 0; i < 2000; ++i) {
            const std::string address = NetWorkConfigUtils::HttpCommonUrl();
            ASSERT_TRUE(address.starts_with(requests)) << address;
            const std::string number = address.substr(std::string(requests).size());
            ASSERT_EQ(number, std::to_string(std::clamp(std::stoi(number), 1, 500)));
        }
    }
    // The loop leaves the settings of its last row behind, so both are set again.
    MiscUtils::SetChannel("own");
    NetWorkConfigUtils::isLin = false;
    EXPECT_EQ(NetWorkConfigUtils::BundleDownLoadCommonUrl(),
        "files/tivora_app/client_source/Android/" + MiscUtils::GetInstalledVersion() + "/Common/");
}

TEST(Addresses, AFrameBeginsWithItsLength)
{
    Msg_C2S msg = MessageProcessor::Request(SYSTEM_HEART_C2S);
    // 292 letters and 8 bytes of other encoding make a body of 300, or 304 with the length in
    // front. 300 is 0x012C, so two length bytes are filled and their order, high byte first, can
    // be seen.
    msg.set_token(std::string(292, 't'));
    const std::string frame = NetWorkConfigUtils::BuildPackage(msg, true);
    EXPECT_EQ(frame.size(), 304);
    // The explicit count is needed because the literal starts with zero bytes, which would
    // otherwise end it at once.
    EXPECT_EQ(frame.substr(0, 4), std::string("\0\0\x01\x2C", 4));
    EXPECT_EQ(frame.substr(4), NetWorkConfigUtils::BuildPackage(msg, false));
}

TEST_F(Net, WhateverGoesWrongARequestEndsAndTheNextOneWorks)
{
    SignIn();
    struct Case {
        std::optional<Kind> trouble; // none: there is no network
        double seconds;
    };
    // Troubles that come back as a bad or refused reply must be reported within 0.1 s. When
    // nothing comes back, a request asked in turn may take up to 120.1 s to be given up.
    for (const auto& [trouble, seconds] : std::initializer_list<Case> { { {}, 0.1 }, { Kind::Garbage, 0.1 },
             { Kind::CutAnswer, 0.1 }, { Kind::Refused, 0.1 }, { Kind::EmptyAnswer, 0.1 }, { Kind::LostRequest, 120.1 },
             { Kind::LostAnswer, 120.1 } }) {
        const Ref<Object> waiter = Wait();
        if (trouble)
            server.GetTroubles().Add({ .kind = *trouble, .message = REQUEST_GAME_LIST_C2S, .times = 1 });
        else
            Reach(false);
        int answers = 0, losses = 0;
        MessageProcessor::Await(
            waiter, MessageProcessor::Request(REQUEST_GAME_LIST_C2S), [&](const auto&) { ++answers; },
            [&] { ++losses; }, { .how = Asking::InTurn });
        Pass(seconds);
        // Late does not occur in this table, so its number in the message marks the row without a
        // network.
        EXPECT_EQ(losses, 1) << int(trouble.value_or(Kind::Late));
        Reach(true);
        MessageProcessor::RequestGameList(
            waiter, [&](const RequestGameList_S2C& list) { answers += list.gamelist_size() > 0; });
        Pass(0.1);
        // Both requests add to this counter, so 1 means that the failed one never answered and the
        // next one did.
        EXPECT_EQ(answers, 1);
        waiter->Destroy();
    }
}

TEST_F(Net, EachQuestionHearsItsOwnAnswerWhileItsScreenWantsIt)
{
    SignIn();
    const Ref<Object> first = Wait(), second = Wait();
    std::string heard;
    // The name is captured by value because the callback runs after ask has returned.
    const auto ask = [&](Ref<Object> who, char name) {
        MessageProcessor::RequestGameList(who, [&heard, name](const auto&) { heard += name; });
    };
    // The delay applies to one request, so it hits 'a' and lets 'b' overtake it. A mix-up of
    // answers would change the order of the letters.
    server.GetTroubles().Add({ .kind = Kind::Late, .message = REQUEST_GAME_LIST_C2S, .times = 1, .seconds = 1 });
    ask(first, 'a');
    ask(second, 'b');
    Pass(0.1);
    EXPECT_EQ(heard, "b");
    Pass(1);
    EXPECT_EQ(heard, "ba");
    ask(first, 'c');
    // 'c' falls silent with its owner and 'd' through StopWaiting. 'e' has the same owner and
    // message as 'd' but is asked afterwards, so it is still heard.
    first->Destroy();
    ask(second, 'd');
    MessageProcessor::StopWaiting(second, REQUEST_GAME_LIST_C2S);
    ask(second, 'e');
    Pass(0.1);
    EXPECT_EQ(heard, "bae");
}

TEST_F(Net, ReportsLeaveInTheirOrderAndAQuestionWaitsForThemButNotLong)
{
    SignIn();
    const int64_t record = StartGame();
    // Drops what signing in and starting the game sent, so only the reports below are compared.
    transport->sent.clear();
    server.GetTroubles().Add({ .kind = Kind::Late, .message = REPORT_GAME_SETTLE_C2S, .times = 2, .seconds = 5 });
    MessageProcessor::SendHttpMessage(ResultOf(record)); // It goes twice meanwhile.
    MessageProcessor::SendHttpMessage(REPORT_USER_ACTION_C2S);
    MessageProcessor::SendHttpMessage(REQUEST_PAGE_STATUS_C2S);
    const auto ids = [&] {
        std::vector<int> all;
        for (const Msg_C2S& msg : transport->sent)
            all.push_back(msg.protoid());
        return all;
    };
    // 2.9 s and then 3.1 s in all enclose the moment when the others stop waiting. The settle
    // answers are 5 s late, so it is a time limit that lets them go, not an answer.
    Pass(2.9);
    EXPECT_THAT(ids(), testing::ElementsAre(REPORT_GAME_SETTLE_C2S, REPORT_GAME_SETTLE_C2S));
    Pass(0.2);
    EXPECT_THAT(ids(),
        testing::ElementsAre(
            REPORT_GAME_SETTLE_C2S, REPORT_GAME_SETTLE_C2S, REPORT_USER_ACTION_C2S, REQUEST_PAGE_STATUS_C2S));
}

TEST_F(Net, APersonNeverWaitsLongAndALateAnswerStillCounts)
{
    SignIn();
    struct Case {
        std::optional<Kind> trouble; // none: there is no network
        int times;
        double lateBy;
        const char* hears; // after 0.2 s, 2.4 s, 2.7 s and 9 s
    };
    // One lost answer is made good before 2.4 s, so the question is repeated by then. Two lost
    // requests give "lost" between 2.4 and 2.7 s, and two empty answers give it at once. In the
    // last row "lost" is followed by the late answer, so both callbacks may run for one question.
    // The first row adds no trouble, since times is 0.
    for (const auto& [trouble, times, lateBy, hears] : std::initializer_list<Case> {
             { Kind::Late, 0, 0, "answer|||" },
             { Kind::Garbage, 1, 0, "answer|||" }, // asked again at once
             { Kind::EmptyAnswer, 2, 0, "lost|||" },
             { {}, 0, 0, "lost|||" },
             { Kind::LostAnswer, 1, 0, "|answer||" },
             { Kind::LostRequest, 2, 0, "||lost|" },
             { Kind::Late, 2, 5, "||lost|answer" },
         }) {
        server.GetTroubles().Clear();
        Reach(trouble.has_value());
        if (times)
            server.GetTroubles().Add(
                { .kind = *trouble, .message = REQUEST_START_GAME_C2S, .times = times, .seconds = lateBy });
        const Ref<Object> waiter = Wait();
        std::string heard;
        MessageProcessor::Await(
            waiter, StartOf(1, 1), [&](const Msg_S2C&) { heard += "answer"; }, [&] { heard += "lost"; });
        // A bar closes each of the first three spans. For a single lost answer the string grows
        // from "|" to "|answer|" and ends as "|answer||".
        for (const double seconds : { 0.2, 2.2, 0.3, 6.3 }) {
            Pass(seconds);
            heard += seconds < 6 ? "|" : "";
        }
        EXPECT_EQ(heard, hears) << (trouble ? int(*trouble) : -1) << " times " << times;
        Reach(true);
        waiter->Destroy();
    }
}

TEST_F(Net, AScreenAsksUntilItIsToldAndHearsOneAnswer)
{
    SignIn();
    const ProtoId id = REQUEST_USER_HISTORY_PRIZE_RECORD_C2S;
    const auto ask = [&](Ref<Object> who, std::string& heard) {
        MessageProcessor::Await(
            who, MessageProcessor::Request(id), [&](const Msg_S2C&) { heard += "answer"; }, [&] { heard += "lost "; },
            { .how = Asking::UntilAnswered });
    };
    struct Case {
        std::optional<Kind> trouble; // none: there is no network
        int times;
        const char* hears;
    };
    // However many tries fail, "lost " is heard at most once, and the asking goes on behind it
    // until one answer comes.
    for (const auto& [trouble, times, hears] : std::initializer_list<Case> { { Kind::Late, 0, "answer" },
             { Kind::LostRequest, 1, "answer" }, { Kind::LostAnswer, 3, "lost answer" },
             { Kind::Garbage, 3, "lost answer" }, { Kind::Late, 3, "lost answer" }, { {}, 0, "lost answer" } }) {
        server.GetTroubles().Clear();
        if (times)
            server.GetTroubles().Add({ .kind = *trouble, .message = id, .times = times, .seconds = 3 });
        Reach(trouble.has_value());
        const Ref<Object> waiter = Wait();
        std::string heard;
        ask(waiter, heard);
        Pass(5);
        Reach(true);
        // Only the row without a network gets the short 1.2 s, to show that its return is noticed
        // without a long pause between tries.
        Pass(times || trouble ? 10 : 1.2); // at once when the network is back
        EXPECT_EQ(heard, hears) << (trouble ? int(*trouble) : -1) << " times " << times;
        waiter->Destroy();
    }

    std::string heard;
    const Ref<Object> waiter = Wait();
    server.GetTroubles().Add({ .kind = Kind::LostRequest, .message = id });
    ask(waiter, heard);
    ask(waiter, heard); // in place of the first
    Pass(60);
    // The count includes what the loop above sent, so only its standing still after Destroy
    // matters.
    const int sent = Sent(id);
    waiter->Destroy();
    Pass(60);
    EXPECT_EQ(Sent(id), sent); // Nobody would hear it.
    // Two questions but a single "lost ": the replaced one must end silently.
    EXPECT_EQ(heard, "lost ");
}

TEST_F(Net, WhoSignsInHearsNoAnswerToTheUserBefore)
{
    SignIn("anna");
    server.GetTroubles().Add(
        { .kind = Kind::Late, .message = REQUEST_REFRESH_CLIENT_CACHE_C2S, .times = 1, .seconds = 2 });
    // The answer is held back for 2 s, so -1 shows that nothing has come yet.
    EXPECT_EQ(Gold(), -1);
    Session::token->clear();
    Session::userId->clear();
    SignIn("ben");
    Pass(3);
    // Reads the field instead of calling Gold, which would ask again. By now 3 s have passed and
    // the first user's answer has been due.
    EXPECT_EQ(gold, -1);
    EXPECT_GE(Gold(), 0);
}
