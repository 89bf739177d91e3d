#pragma once
#include "stage/Geometry.h"

// How the device is held. Its sensor works only while somebody asks for that.
struct TiltSensor {
    static void Tell(); // Input, once a frame

    // From what the sensor measures, the way up along the device, to what weighs along a screen that was turned so
    // often to the left since it lay as the device was made
    static Vec3 AlongScreen(Vec3 measured, int quarterTurns);
};
