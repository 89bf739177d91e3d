#pragma once
#include "stage/Geometry.h"
#include <string_view>

// What the window, or a script, tells of fingers and keys. It waits for the next frame, in which each event is first
// applied to the state that can be asked, then delivered; none is merged or lost.
struct Input {
    enum class Phase { Down, Move, Up, Cancel };
    static void Finger(int finger, Phase phase, Vec2 canvas); // The mouse is finger 0.
    static void Key(std::string_view name, bool isDown);      // "Escape" is the back key.
    static void Text(std::string_view typed);
    static void Composing(std::string_view text, int caret); // what the input method shows before it is typed
    static void Tilt(Vec3 g);                                // along the upright screen; at rest (0, −1, 0)

    static void Deliver(); // called by the scene's frame
};
