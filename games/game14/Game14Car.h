#pragma once
#include "stage/Object.h"
#include "stage/Tween.h"

// Drives in one of the two lanes of its road.
class Game14Car : public Component {
public:
    FIELDS(road, flash, air, stars, seconds, tilt, lane)
    METHODS(Take, SwitchLane, DriveIn, LaneAt)
    STATE(moving, turning)

    void Take(int lane); // at once
    void SwitchLane();   // seen and heard
    void DriveIn(float seconds, float from);
    float LaneAt(int lane) const; // its middle, from that of the screen: 0 is the left one, 1 the right one

    Ref<Object> road;
    Ref<Object> flash; // on the road, when it meets a barrier
    Ref<Object> air;   // its exhaust
    Ref<Object> stars; // fly over its nose, when it meets a coin
    int lane = 0;

private:
    float seconds = 0.3f, tilt = 30; // of a switch
    Tween moving, turning;
};
