#pragma once
#include "stage/Component.h"

class Label;

// "FPS:60.00" in the upper left corner of the screen, over everything.
class show_fps : public Component {
public:
    FIELDS(time_delta)
    STATE(prev_time, i_frames, label)

    void Started() override;
    void AfterUpdate() override;
    void Ended() override;

private:
    void Place();

    float time_delta = 0.5f; // how long it counts for each number
    double prev_time = 0;
    int i_frames = -1; // The frame in which it starts took no time yet.
    Ref<Label> label;
};
