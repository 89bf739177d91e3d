#pragma once
#include "framework/Page.h"
#include "stage/Hook.h"

// Lies under a running game.
class GamePage : public Page {
public:
    void Init() override;

    static inline Hook<void()> onGame; // What explains itself once may do so again afterwards.
};
