#pragma once
#include "stage/Object.h"

// A piece as scripts see it.
class Game5Item : public Component {
public:
    FIELDS(isPlaced, isHome, fitsHome, home, slot)
    bool isPlaced = false, isHome = false;
    bool fitsHome = false; // Nothing lies where it belongs.
    Vec2 home, slot;       // where its middle belongs, and where it waits, on the canvas
};
