#pragma once
#include "net/Transport.h"

// The real network. Requests run on a thread of their own, so that no handshake costs a frame.
class WebTransport : public Transport {
public:
    WebTransport();
    ~WebTransport() override;
    void Ask(Request request, Answered answered) override;
    std::shared_ptr<Wire> MakeWire(const std::string& host, int port) override;
    bool HasThreads() const override;
    void Update() override;

private:
    struct Parts;
    const std::unique_ptr<Parts> parts;
};
