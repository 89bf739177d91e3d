#pragma once
#include "stage/Object.h"
#include "stage/Sheet.h"
#include <functional>

// The screen as a picture, to share or keep. Rectangles are on the canvas; an empty one is the whole screen. What was
// left out is never in the picture.
namespace UIUtils {
using Taken = std::function<void(Pixels)>;
void PrintScreenNextFrame(Taken callback, Rect rect = {});     // without a message box: that is closed
void CameraScreenShot(Taken callback, Rect rect = {});         // as it is
void PrintScreenNextFrame(Taken callback, const Object& part); // as much as the object covers
// Scrolls the content upwards, slice by slice, and puts the slices together: a picture taller than the screen.
void PrintScreenLong(Ref<Object> content, float startPosY, float sliceHeight, Taken callback,
    std::vector<Ref<Object>> hiddenMeanwhile = {});
void LeaveOut(Ref<Object> object);

Pixels JointScreen(std::vector<Pixels> slices); // the first one on top; none gives an empty picture
std::vector<float> SplitHeights(float total, float sliceHeight, float screenHeight);
}
