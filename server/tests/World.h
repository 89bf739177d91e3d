/*
 * Lets a test talk to the server's rules directly, with a store in memory and a clock that stands
 * still until the test moves it. Ask packs a JSON body into a request, has the rules answer it and
 * keeps the pushes and unneeded entries of the last reply for the test to look at. SignIn builds
 * on Ask and gives the token that later calls can pass.
 */
#pragma once
#include "net/protocol/Messages.h"
#include "server/Rules.h"
#include <gtest/gtest.h>
#include <random>

namespace server {
inline bool IsLong() { return std::getenv("LONG"); }

// Of an app with one game for each ability.
inline Facts SomeFacts()
{
    return { .games = { { 1, 10, 20 }, { 2, 20, 20 }, { 3, 30, 20 }, { 4, 40, 20 }, { 5, 50, 20 }, { 6, 60, 20 } },
        .items = { { 100001, 0 }, { 100003, 20 }, { 100018, 0, false } },
        .signGifts = { { 10 }, { 20 }, { .item = 100003 }, { 30 }, { 40 }, { 50 }, { .item = 100018 } },
        .prizes = { { "gold", 1, { .gold = 5 } }, { "avatar", 1, { .item = 100003 } } },
        .takesOutsideAccounts = true };
}

// The rules alone, with a clock and a chance of their own.
struct World {
    explicit World(Facts facts = SomeFacts())
        : facts(std::move(facts))
    {
    }

    const Facts facts;
    int64_t now = 1'767'000'000'000; // 2025-12-29
    std::mt19937_64 random { 7 };
    std::string console; // the last line
    std::string address; // of whoever asks
    Store store { ":memory:" };
    // Stands below store and facts because members are made in the order they are declared. Its
    // callbacks hold this, so they use the World they were made in.
    Rules rules { store, facts, [this] { return random(); }, [this](const std::string& line) { console = line; } };
    std::vector<Push> pushes; // of the last request
    std::vector<std::string> unneeded;

    protocol::Msg_S2C Ask(protocol::ProtoId id, const std::string& body = "{}", const std::string& token = "")
    {
        protocol::Msg_C2S request;
        request.set_token(token);
        request.set_version("2.7.0");
        google::protobuf::Message* message = AddBody(request, id);
        EXPECT_TRUE(!message || FromJson(body, *message)) << NameOf(id) << body;
        Reply reply = rules.Answer(request, now, {}, Way::Web, address);
        // The rules may want a digest before they can answer: it is made here and the same request
        // is put again with it, at the same time, until nothing more is wanted.
        while (reply.wanted) {
            Digest digest = *reply.wanted;
            digest.Make();
            reply = rules.Answer(request, now, digest, Way::Web, address);
        }
        pushes = reply.pushes;
        unneeded = reply.unneeded;
        return reply.envelope.value_or(protocol::Msg_S2C());
    }
    std::string SignIn(const std::string& machine)
    {
        return Ask(protocol::REQUEST_LOGIN_C2S, R"({"loginType": 0, "machineCode": ")" + machine + "\"}")
            .requestlogin()
            .token();
    }
    void Pass(int days) { now += days * 24 * 3600 * 1000LL; }
};

// 0 for a request that succeeded.
inline int CodeOf(const protocol::Msg_S2C& answer)
{
    return answer.has_commonresult() && !answer.commonresult().success() ? ErrorCodeOf(answer.commonresult()) : 0;
}
}
