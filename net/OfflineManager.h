#pragma once
#include "stage/Object.h"

namespace protocol {
class Msg_C2S;
class Msg_S2C;
}

// Knows whether there is a network, and keeps what must not be lost until there is one again.
class OfflineManager : public Component {
public:
    static Ref<OfflineManager> Instance();

    // May show the alert that the network is missing: read it once for each action and keep the value.
    bool IsOffline();
    Event<bool> refreshOffline; // the app went offline, or came back
    bool isParentsNode = false;

    void CheckNet(std::function<void()> action = nullptr); // runs it now, or when a try finds the network
    void Init();
    void CheckServerStatus(std::function<void(bool isRunning)> callback);
    void RequestAppInfo(std::function<void(bool)> callback);

    void SetMsg2File(std::string_view key, const protocol::Msg_C2S& msg, bool isHttpSend);
    std::optional<protocol::Msg_C2S> GetMsgFromFile(std::string_view name);
    bool IsNeedUpLoadOfflineData();
    void UploadOfflineData();
};
