/*
 * Gives socket tests a connection made of strings and switches, with no network behind it. Socket
 * installs a RoughLine as the transport and keeps a pointer to it; the End wires that it hands out
 * share its switches and byte strings. A test puts bytes made by FrameOf into toSend for the
 * client to receive, and SentIds takes apart what the client has sent.
 */
#pragma once
#include "net/SocketClient.h"
#include "net/protocol/ProtobufSerilizer.h"
#include "net/tests/Net.h"

// The other end of the connection, as bad as a test wants it.
struct RoughLine : Transport {
    struct End : Wire {
        explicit End(RoughLine& line)
            : line(line)
        {
        }
        bool Connect() override
        {
            // Failed attempts are recorded too, with their time. Unread bytes of the old
            // connection are dropped, while sent keeps growing across connections.
            line.connects.push_back(Clock::real);
            line.toSend.clear();
            return isOpen = line.isThere;
        }
        int Send(std::string_view bytes) override
        {
            if (!isOpen || line.takes == 0)
                return -1;
            // May take only part, so the caller has to send the rest: with takes at 3, ten bytes
            // need four calls.
            const size_t count = std::min(bytes.size(), size_t(line.takes));
            line.sent += bytes.substr(0, count);
            return int(count);
        }
        int Receive(char* into, int count) override
        {
            const size_t taken = line.toSend.copy(into, std::min(size_t(count), size_t(line.gives)));
            line.toSend.erase(0, taken);
            // Bytes still waiting are delivered even after a hang-up, and -1 follows once none are
            // left. 0 means an open line with nothing to read.
            return taken ? int(taken) : isOpen && !line.hangsUp ? 0 : -1;
        }
        void Close() override { isOpen = false; }
        RoughLine& line;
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

inline std::string FrameOf(const protocol::Msg_S2C& msg)
{
    const std::string body = ProtobufSerilizer::Serialize(msg).value();
    std::string frame;
    // Writes the length high byte first: 300 becomes 0, 0, 1, 44.
    for (int shift = 24; shift >= 0; shift -= 8)
        frame += char(body.size() >> shift);
    return frame + body;
}

class Socket : public Net {
protected:
    Socket()
    {
        auto made = std::make_unique<RoughLine>();
        // Taken before the move, since the transport owns the object from then on; the pointer is
        // good only while that transport lives.
        line = made.get();
        Transport::Use(std::move(made));
        screen = Object::New("Screen", Scene::Root());
        MessageEventPoolManager::AddMessageListener(
            screen, protocol::REQUEST_GAME_LIST_S2C, [this](const auto&) { ++heard; });
        list.set_protoid(protocol::REQUEST_GAME_LIST_S2C);
        list.mutable_requestgamelist()->add_gamelist()->set_ability(protocol::ABILITY_FOCUS);
    }
    std::vector<int> SentIds()
    {
        std::vector<int> ids;
        for (size_t at = 0; at + 4 <= line->sent.size();) {
            // Reads the two low length bytes, enough for bodies up to 65,535 bytes. Without the
            // uint8_t casts, bytes above 127 could turn negative.
            const size_t length = size_t(uint8_t(line->sent[at + 2])) << 8 | uint8_t(line->sent[at + 3]);
            protocol::Msg_C2S msg;
            EXPECT_TRUE(msg.ParseFromString(line->sent.substr(at + 4, length)));
            ids.push_back(msg.protoid());
            at += 4 + length;
        }
        return ids;
    }
    RoughLine* line;
    Ref<Object> screen;
    protocol::Msg_S2C list;
    int heard = 0;
};
