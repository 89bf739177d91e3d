#pragma once
#include "framework/Node.h"

class Meditation1;

// The rest room: quiet stories and music
class RestRootNode : public Node {
public:
    FIELDS(player, btnBack)
    static void Open(int track);
    void FallAsleep(); // closes it, and nothing is heard

    void Init() override;
    void IntoOutLine() override { Node::Open(); } // What is on the device plays without a network.
    void PhysicClose() override { AskToLeave(); }
    void Close(bool isActiveClose = true) override;

private:
    void AskToLeave();

    Ref<Meditation1> player;
    Ref<Object> btnBack;
};
