#include "tools/server/DirectTransport.h"

namespace server {

constexpr double patience = 120;

void DirectTransport::SetReachable(bool reachable)
{
    if (isReachable && !reachable) {
        ++*losses;
        server.CloseConnection();
    }
    isReachable = reachable;
}

void DirectTransport::Ask(Request request, Answered answered)
{
    if (!isReachable)
        return lost.push_back(std::move(answered));
    const size_t host = request.url.find("://");
    const size_t path = request.url.find('/', host == std::string::npos ? 0 : host + 3);
    server.Ask(
        { request.method, path == std::string::npos ? "/" : request.url.substr(path), request.body, request.headers },
        request.timeout > 0 ? request.timeout : patience,
        [answered = std::move(answered), receive = std::move(request.receive), losses = std::weak_ptr(losses),
            before = *losses](const WebAnswer& web) {
            const std::shared_ptr<int> now = losses.lock();
            if (!now)
                return;
            if (*now != before || web.status == 0)
                return answered({ .error = "the connection broke" });
            Answer answer { .status = web.status, .body = web.body };
            answer.headers["content-length"] = std::to_string(answer.body.size());
            if (receive) {
                receive(answer);
                answer.body.clear();
            }
            answered(answer);
        });
}

void DirectTransport::Update()
{
    for (const Answered& answered : std::exchange(lost, {}))
        answered({ .error = "no network" });
    server.Update();
}

// Speaks in frames like the real one: four bytes of length, then an envelope.
class DirectTransport::DirectWire : public Wire {
public:
    explicit DirectWire(DirectTransport& transport)
        : transport(transport)
    {
    }
    ~DirectWire() override { *self = nullptr; }

    bool Connect() override
    {
        isOpen = transport.isReachable;
        if (isOpen)
            transport.server.Connect(
                [self = self](const std::string& envelope) {
                    if (*self)
                        (*self)->Take(envelope);
                },
                [self = self] {
                    if (*self)
                        (*self)->isOpen = false;
                });
        return isOpen;
    }

    int Send(std::string_view bytes) override
    {
        if (!isOpen)
            return -1;
        sent += bytes;
        while (sent.size() >= 4 && sent.size() - 4 >= LengthOf(sent)) {
            const std::string envelope = sent.substr(4, LengthOf(sent));
            sent.erase(0, 4 + envelope.size());
            transport.server.Send(envelope);
        }
        return int(bytes.size());
    }

    int Receive(char* into, int count) override
    {
        const size_t taken = received.copy(into, size_t(count));
        received.erase(0, taken);
        return taken ? int(taken) : isOpen ? 0 : -1;
    }

    void Close() override
    {
        if (std::exchange(isOpen, false))
            transport.server.CloseConnection();
    }

private:
    static size_t LengthOf(const std::string& frame)
    {
        size_t length = 0;
        for (int i = 0; i < 4; ++i)
            length = length << 8 | uint8_t(frame[i]);
        return length;
    }
    void Take(const std::string& envelope)
    {
        for (int shift = 24; shift >= 0; shift -= 8)
            received += char(envelope.size() >> shift);
        received += envelope;
    }

    DirectTransport& transport;
    bool isOpen = false;
    std::string sent, received;
    std::shared_ptr<DirectWire*> self = std::make_shared<DirectWire*>(this); // shared with the server's callbacks
};

std::shared_ptr<Transport::Wire> DirectTransport::MakeWire(const std::string&, int)
{
    return std::make_shared<DirectWire>(*this);
}

}
