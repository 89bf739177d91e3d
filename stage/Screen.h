#pragma once
#include "stage/Geometry.h"
#include "stage/Image.h"
#include <string>

class Object;

// What is seen: a window, or without one a picture that scripts look at.
struct Screen {
    struct Wish {
        std::string title {};
        // In pixels, whatever the window's size. 0: as large as the window, which is phone-shaped at first.
        int width = 0, height = 0;
        bool hasWindow = true;
    };
    static void Open(const Wish& wish); // Throws when there is neither a window nor a way to draw without one.
    static void Close();
    static void ComeForward();                 // The window, if there is one
    static void SetIcon(const Pixels& icon);   // in the task bar
    static void Resize(int width, int height); // The canvas follows.
    static void SetSleeps(bool sleeps);        // Whether it goes dark by the device's setting when nobody touches it

    // Runs the scene's frames until the window is closed, at the pace of the display and at most 120 a second.
    static void Run();
    static void Wake(); // Any thread: there is news for the scene, which may sleep (Component::Rests).
    static void Quit() { isQuitting = true; } // The person has left: Run() ends. Scripts look whether it was said.
    static inline bool isQuitting = false;

    static Vec2 Size(); // in pixels
    // Pixels count from the upper left corner.
    static Vec2 ToCanvas(Vec2 pixel);
    static Vec2 ToPixel(Vec2 canvas);

    static inline Color background { 0, 0, 0 };

    // The frame as a picture, or a part of it (in canvas points, cut at the screen's edges). A frame that nobody has
    // seen yet is drawn now. Inside a frame, call it after a wait for the frame's end.
    static Pixels Read();
    static Pixels Read(Rect canvas);
    // An object with all below it, alone and with nothing behind it. It must be shown.
    static Pixels Read(const Object& object);
    static Pixels ReadWithout(const Object& object); // the frame as if it were not there

    static void Draw(); // called by the scene's frame, as is Present
    static void Present();
};
