#include "server/SocketFront.h"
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
    Guest(SocketFront& front, Desk& desk, Troubles& troubles)
        : front(front)
        , desk(desk)
        , troubles(troubles)
    {
    }

    size_t LengthOf(std::string_view received) override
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

    Door::Said Answer(const std::string& frame) override
    {
        if (frame.size() == sizeof(uint32_t))
            return {};
        const Line::Said said = line.Answer(std::string_view(frame).substr(sizeof(uint32_t)), desk, troubles);
        front.Send(said.pushes);
        Door::Said answer { .isOver = said.isOver };
        for (const std::string& envelope : said.envelopes)
            answer.bytes += Frame(envelope);
        if (said.isOver) // In the middle of what it has to say.
            answer.bytes.resize(answer.bytes.size() / 2);
        return answer;
    }

    Line line;

private:
    SocketFront& front;
    Desk& desk;
    Troubles& troubles;
};

SocketFront::SocketFront(const std::string& host, int port, Desk& desk, Troubles& troubles)
    : door(host, port,
        [this, &desk, &troubles](const std::string&) { return std::make_unique<Guest>(*this, desk, troubles); })
{
}

void SocketFront::Send(const std::vector<Push>& pushes)
{
    if (!pushes.empty())
        door.SayToEach([&](const Door::Guest& guest) {
            std::string frames;
            for (const Push& push : pushes)
                if (static_cast<const Guest&>(guest).line.IsFor(push))
                    frames += Frame(push.envelope);
            return frames;
        });
}

}
