#pragma once
#include "stage/PerRun.h"
#include "stage/Touch.h"

// How the device is held; on its side: to which one its upper edge points.
enum class DeviceOrientation { Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, FaceUp, FaceDown };
CHOICES(DeviceOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, FaceUp, FaceDown)

// Fingers as the games ask for them, and the back key.
struct InputUtils {
    static inline PerRun<bool> ProhibitDeviceBack { false }; // while a pop-up handles the back key itself

    // index: among those on the screen now; with a mouse 0 is the left and 1 the right button
    static bool OnPress(int index); // landed in this frame
    static bool OnHeld(int index);
    static bool OnLift(int index); // lifted in this frame
    static bool HasLanded();       // any of them, in this frame
    static bool AreAtRest();       // None landed, moved or was lifted: thumbs rest at the edge.
    static int GetTouchCount();
    static int GetTouchCount(const Object& board); // on it; what rests beside it blocks nobody
    static Vec2 GetTouchPosition(int index);       // a mouse is always somewhere
    static Vec2 GetTouchDeltaPosition(int index);
    static bool TriggeredByFirstPointer(const TouchEvent& event);

    static DeviceOrientation GetDeviceOrientation();

    static void GetTouchEscape(); // once a frame, by the app's root
};
