#pragma once
#include "net/Transport.h"
#include "stage/Object.h"

namespace protocol {
class Msg_C2S;
}

// The long-lived connection, over which the server can speak first. It connects, and comes back, by itself: after 1, 2,
// 4 … 30 s. What could not be sent stays in its order.
class SocketClient : public Component {
public:
    METHODS(Instance, GetSocketClient, DestroySocket, Connect, Init, AddSendMessageQueue, CreateHeart, PauseThread,
        ContinueThread, CloseSocket, ip, port, isConnected)
    STATE(nextBeat)

    static Ref<SocketClient> Instance();        // makes it
    static Ref<SocketClient> GetSocketClient(); // none before the first connection and after a logout
    static void DestroySocket();
    static void Connect(std::string_view socketHost); // as the server tells it: "127.0.0.1:7000"

    // Returns at once; false without an address. A first connection forgets what waited.
    bool Init(const std::string& ip, int port, bool isReconnect = false);
    void AddSendMessageQueue(const protocol::Msg_C2S& c2s, bool isPrevent = false, float delayLoadingTime = 0.5f);
    void CreateHeart(); // The next beat comes in 10 s.
    void PauseThread();
    void ContinueThread();
    void CloseSocket();

    std::string ip() const; // For modules: where it leads,
    int port() const;
    int isConnected() const; // and whether it is: 1; 0: the last try failed; −1: nothing is known yet

    void Update() override;
    double Rests() const override;
    void Ended() override;

private:
    struct Talk;
    std::shared_ptr<Talk> talk; // shared, since only SocketClient.cpp knows how to end it
    double nextBeat = 0;
};
