#pragma once
#include "net/Transport.h"
#include "server/DirectServer.h"

namespace server {
// The app's network for scripts: leads straight into a server in this process, on the scene's clock.
class DirectTransport : public Transport {
public:
    explicit DirectTransport(DirectServer& server)
        : server(server)
    {
    }
    // Without a network all that is under way is lost, and nobody connects.
    void SetReachable(bool isReachable);
    bool IsReachable() const { return isReachable; }

    void Ask(Request request, Answered answered) override;
    std::shared_ptr<Wire> MakeWire(const std::string& host, int port) override;
    bool HasThreads() const override { return false; }
    void Update() override;

private:
    class DirectWire;
    DirectServer& server;
    bool isReachable = true;
    // How often the network was lost; what was under way then never arrives. Shared: answers may outlive this.
    std::shared_ptr<int> losses = std::make_shared<int>(0);
    std::vector<Answered> lost;
};
}
