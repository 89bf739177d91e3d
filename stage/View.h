#pragma once
#include "stage/Screen.h"
#include <cstdint>

// What the screens of all devices do alike (sdl/Screen.cpp, web/Screen.cpp): the picture's size, when it is drawn anew,
// how it is read, and which finger is which.
namespace View {
inline int width = 1080, height = 1920; // of the picture, in pixels
inline bool isDrawn = false;            // The picture of this frame can still be read.
inline bool isNew = true;               // It must be drawn, whether or not anything has changed.

// As large as asked for, but no wider than a tablet: beyond that the scene's edges stand at its sides. The canvas
// follows.
void Resize(int wide, int tall);
Rect Whole(); // the canvas
// From a place on the device, as parts of its sides, into the picture that stands in its middle. The device has so many
// pixels across and down.
Vec2 FromDevice(Vec2 part, int across, int down);

// For each frame. draw gets whether all but what has stirred is as it was. Who can't rest draws each picture.
void Draw(bool isVisible, bool canRest, void (*draw)(bool onlyStirred));
void Drawn();              // called by draw at its end
void Hurry();              // Somebody touches the device: the next pictures come at once.
double Pause(double rest); // how long the next frame may wait where the scene rests so long
// What has moved by less than a point waits so long: for the display's second picture, and a little less.
constexpr double slowFrame = 0.03;

Pixels Read(Rect canvas); // of what is drawn
Pixels ReadAlone(const Object& object);

int FingerNumber(int64_t id, bool isDown); // −1: it was never seen to come down
void LiftFinger(int number);
void ForgetFingers();
}
