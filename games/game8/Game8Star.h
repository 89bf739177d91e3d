#pragma once
#include "stage/Event.h"
#include "stage/Object.h"

// Drifts away from a tile whose pipe is finished.
class Game8Star : public Component {
public:
    METHODS(Go, onGone)

    void Go(Ref<Object> tile);
    Event<Ref<Game8Star>> onGone;
};
