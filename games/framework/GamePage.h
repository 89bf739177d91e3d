#pragma once
#include "framework/Page.h"

// Lies under a running game.
class GamePage : public Page {
public:
    void Init() override;
};
