#include "server/SocketFront.h"
#include "server/WebSocket.h"
#include <arpa/inet.h>
#include <cstring>

namespace server {

static std::string Frame(const std::string& envelope)
{
    const uint32_t length = htonl(static_cast<uint32_t>(envelope.size()));
    return std::string(reinterpret_cast<const char*>(&length), sizeof length) + envelope;
}

class SocketFront::Guest : public Door::Guest {
public:
    Guest(SocketFront& front, Desk& desk, Troubles& troubles, const std::string& address)
        : front(front)
        , desk(desk)
        , troubles(troubles)
        , address(address.starts_with("127.") ? "" : address)
    {
    }

    size_t LengthOf(std::string_view received) override
    {
        if (isPage)
            return WebSocket::LengthOf(received);
        if (received.starts_with(WebSocket::begin))
            return WebSocket::LengthOfRequest(received);
        return LengthOfFrame(received);
    }

    size_t Held() const override { return beginning.size(); }
    std::string Address() const override { return address; }

    Door::Said Answer(std::string message) override
    {
        if (!isPage && message.starts_with(WebSocket::begin)) {
            isPage = true;
            return { WebSocket::Welcome(message) };
        }
        return isPage ? AnswerPage(WebSocket::Read(message)) : AnswerFrame(message);
    }

    // As this one's connection carries it
    std::string Wrap(std::string frames) const
    {
        return isPage && !frames.empty() ? WebSocket::Write(WebSocket::Message::Kind::Bytes, frames) : frames;
    }

    Line line;

private:
    static size_t LengthOfFrame(std::string_view received)
    {
        constexpr uint32_t largest = 1 << 20;
        uint32_t length;
        if (received.size() < sizeof length)
            return 0;
        std::memcpy(&length, received.data(), sizeof length);
        length = ntohl(length);
        if (length > largest)
            throw std::length_error("no frame is as long");
        return received.size() < sizeof length + length ? 0 : sizeof length + length;
    }

    // Its messages carry the frames on in order, however they are cut.
    Door::Said AnswerPage(const WebSocket::Message& message)
    {
        using enum WebSocket::Message::Kind;
        if (message.kind == Close)
            return { WebSocket::Write(Close, message.body), true };
        if (message.kind == Ping)
            return { WebSocket::Write(Pong, message.body) };
        if (message.kind != Bytes && message.kind != More)
            return {};
        Door::Said all;
        beginning += message.body;
        for (size_t length; !all.isOver && (length = LengthOfFrame(beginning)) > 0; beginning.erase(0, length)) {
            Door::Said one = AnswerFrame(beginning.substr(0, length));
            all.bytes += Wrap(std::move(one.bytes));
            all.isOver = one.isOver;
        }
        if (beginning.empty())
            beginning.shrink_to_fit();
        return all;
    }

    Door::Said AnswerFrame(const std::string& frame)
    {
        if (frame.size() == sizeof(uint32_t))
            return {};
        const Line::Said said = line.Answer(std::string_view(frame).substr(sizeof(uint32_t)), desk, troubles, address);
        front.Send(said.pushes);
        Door::Said answer { .isOver = said.isOver };
        for (const std::string& envelope : said.envelopes)
            answer.bytes += Frame(envelope);
        if (said.isOver) // In the middle of what it has to say.
            answer.bytes.resize(answer.bytes.size() / 2);
        return answer;
    }

    SocketFront& front;
    Desk& desk;
    Troubles& troubles;
    const std::string address;
    std::atomic<bool> isPage = false; // What is pushed asks on other threads.
    std::string beginning;            // of a frame
};

SocketFront::SocketFront(const std::string& host, int port, Desk& desk, Troubles& troubles)
    : door(host, port, [this, &desk, &troubles](const std::string& address) {
        return std::make_unique<Guest>(*this, desk, troubles, address);
    })
{
}

void SocketFront::Send(const std::vector<Push>& pushes)
{
    if (!pushes.empty())
        door.SayToEach([&](const Door::Guest& guest) {
            const Guest& own = static_cast<const Guest&>(guest);
            std::string frames;
            for (const Push& push : pushes)
                if (own.line.IsFor(push))
                    frames += Frame(push.envelope);
            return own.Wrap(std::move(frames));
        });
}

}
