#pragma once
#include "stage/Hook.h"
#include "stage/Ref.h"
#include <functional>
#include <utility>
#include <vector>

namespace protocol {
class Msg_S2C;
class RequestUserAction_S2C;
enum ActionType : int;
}

// Which first-time explanations and gifts this user has had already. The server keeps that; a screen asks before it
// offers one, and reports it afterwards:
//
//     NewGuideManager& guides = NewGuideManager::Instance();
//     if (!guides.IsFinished(protocol::ACTION_TRAINING_CAMP_GUIDE)) …
//     guides.SendMessageUserAction(protocol::ACTION_TRAINING_CAMP_GUIDE);
class NewGuideManager {
public:
    static NewGuideManager& Instance();
    static void Forget(); // The user has left.

    // What the server has not been asked for counts as finished, so that nothing is offered twice.
    bool IsFinished(protocol::ActionType type) const;
    void SendMessageUserAction(protocol::ActionType type); // once; without a network it stays unfinished
    // Any action, until the server has it
    static void Report(protocol::ActionType type, Ref<Thing> owner = nullptr,
        std::function<void(const protocol::Msg_S2C&)> answered = nullptr);

    void Init(); // does nothing without a network
    void SendMessageRequestUserAction();
    void RequestUserAction(const protocol::RequestUserAction_S2C& answer);

    protocol::ActionType SearchIsFinishGuide() const; // the first unfinished one, or ACTION_NORMAL
    bool GetGuidIsFinish(int index) const; // whether one of the task's games was played; 3: of the first three

    // The training tab has a guide that only a loaded module fills; here it is told when to give way to the next one.
    void LateOpen(); // home has opened
    void OpenNewestGuide() { CloseAllForceGuide(); }
    void CloseAllForceGuide();
    static inline Hook<void(bool isShown)> taskGuide;

    std::vector<std::pair<protocol::ActionType, bool>> allGuidStatusDic; // in the order in which they come
    bool isFinishMornTrain = false; // has trained more than the day's task, as the server said last
    bool isGetMessage = false;      // The server has answered.
};
