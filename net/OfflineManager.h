#pragma once
#include "stage/Event.h"
#include "stage/Hook.h"
#include "stage/Object.h"

namespace protocol {
class Msg_C2S;
class Msg_S2C;
}

// Knows whether there is a network, and keeps what must not be lost until the server has it.
class OfflineManager : public Component {
public:
    METHODS(Instance, IsOffline, RefreshOffline, StayOffline, refreshOffline, CheckNet, CheckServerStatus,
        RequestAppInfo, SetMsg2File, GetMsgFromFile, IsNeedUpLoadOfflineData, UploadOfflineData, onUploaded,
        OnSocketAnswer, SendSafely, Sent)
    STATE(isOffline, wasAway, nextLook, nextTry, failures, isUploading, isComplete)

    static Ref<OfflineManager> Instance();

    // May show the alert that the network is missing: read it once for each action and keep the value.
    bool IsOffline();
    void RefreshOffline();         // the same without an alert
    void StayOffline(bool wanted); // The parents want no network: the app does as if there were none, and is quiet.
    Event<bool> refreshOffline;    // the app went offline, or came back

    // With an action the alert stays until there is a network, and then the action runs. Without one it tells of each
    // loss once, and the child plays on.
    void CheckNet(std::function<void()> action = nullptr);
    void CheckServerStatus(std::function<void(bool isRunning)> callback);
    // What the server has to say of the app itself
    static void RequestAppInfo(
        Ref<Thing> owner, std::function<void(const protocol::Msg_S2C&)> answered, std::function<void()> lost = nullptr);

    // The queue: one request for each key, of each user. Games' results have a key for each play.
    void SetMsg2File(std::string_view key, const protocol::Msg_C2S& msg, bool isHttpSend);
    std::optional<protocol::Msg_C2S> GetMsgFromFile(std::string_view name);
    bool IsNeedUpLoadOfflineData();
    void UploadOfflineData();
    Event<bool> onUploaded; // All of it was answered, or something must wait for another time.
    static inline Hook<void(const protocol::Msg_C2S&)> onKept; // Something was done that the server will hear of.
    static void OnSocketAnswer(const protocol::Msg_S2C& answer);
    // Now, and again until the server has it. `answered` hears what it says, while `owner` lives.
    void SendSafely(std::string_view key, const protocol::Msg_C2S& msg, Ref<Thing> owner = nullptr,
        std::function<void(const protocol::Msg_S2C&)> answered = nullptr);

    void Created() override;
    void Update() override; // What got lost goes again by itself, at once when the network returns.
    double Rests() const override;
    void Sent(bool isDone, const protocol::Msg_S2C& answer); // It was on its way.

private:
    void FinishUpload();

    bool isOffline = false;
    bool wasAway = false; // There was no network, and nothing has gone again since.
    double nextLook = 0, nextTry = INFINITY;
    int failures = 0; // one after another
    bool isUploading = false, isComplete = true;
};
