#pragma once
#include "framework/Node.h"

class RestBase;
namespace protocol {
enum MusicGameType : int;
}

// The rest room: quiet stories and music
class RestRootNode : public Node {
public:
    FIELDS(restPnl)
    METHODS(LoadRestTemplate, FallAsleep, AskToLeave, MeditationBtnStatus, GetShowCrash)
    STATE(currentRest)

    static void Open(int track, int scene = 1);
    // Lays the scene of this kind and number into the room: the template MEDITATION1, say.
    void LoadRestTemplate(protocol::MusicGameType restType, int restId, int restChildId);
    void MeditationBtnStatus(int restType); // for modules: the scene lies in the room
    // Whether the device has this file; while it has not, the scene shows that it is on its way.
    bool GetShowCrash(const std::string& file);
    void FallAsleep(); // closes it: nothing is heard, and it stays dark until somebody touches the screen

    void Started() override;     // Opened by its name alone, it plays what was heard last.
    void IntoOutLine() override; // What is on the device plays without a network.
    void PhysicClose() override;
    void Close(bool isActiveClose = true) override;

private:
    void AskToLeave();

    Ref<Object> restPnl;
    Ref<RestBase> currentRest;
};
