#pragma once
#include "stage/Event.h"
#include "stage/Geometry.h"
#include <string>
#include <string_view>
#include <vector>

class Object;

// Fingers, keys and tilt. What the window, or a script, tells waits for the next frame; there each event is first
// applied to the state that can be asked, then delivered. None is merged or lost. Who wants to be told of fingers uses
// a Touch.
struct Input {
    // ---- What can be asked ----
    struct Held {
        int finger;            // 0: the first one, or the left mouse button; 1: the second one, or the right button
        Vec2 at;               // on the canvas
        Vec2 moved;            // in this frame
        bool isNew = false;    // It landed in this frame.
        bool isLifted = false; // It was lifted in this frame, and is gone in the next.
    };
    static const std::vector<Held>& Fingers(); // in the order in which they landed
    static const Held& Mouse();                // also while no button is down; at 0, 0 where there is none
    static bool IsKeyDown(std::string_view name);
    static bool WasKeyPressed(std::string_view name); // in this frame; "Escape" is the back key
    static Vec3 Tilted();                             // in g, along the screen; (0, −1, 0) when it stands upright
    static bool HasTilt();     // The device tells it, or is about to; elsewhere only the arrow keys tilt.
    static bool IsTiltAsked(); // within the last second: only then the device needs to measure it
    static inline Event<std::string_view> onKey;  // pressed, or repeating itself while held down
    static inline Event<std::string_view> onText; // typed
    static inline Event<std::string_view, int> onComposing;

    // ---- What is told ----
    enum class Phase { Down, Move, Up, Cancel };
    static void Finger(int finger, Phase phase, Vec2 canvas);
    static void Mouse(Vec2 canvas); // wherever it goes, beside what its buttons do as fingers
    static void CancelFingers();    // all that are down by then: the app has lost them
    static void Key(std::string_view name, bool isDown);
    static void Text(std::string_view typed);
    static void Composing(std::string_view text, int caret); // what the input method shows before it is typed
    static void Tilt(Vec3 g); // where nothing tells it, the screen lies flat and the arrow keys tilt it
    static void ExpectTilt(); // The device seems to have a sensor: a game counts on it, unless it stays silent.

    // ---- For scripts, which look before they touch ----
    static Ref<Object> ObjectAt(Vec2 canvas); // on top there
    enum class Way { Tap, Drag };
    static Ref<Object> TakerAt(Vec2 canvas, Way way); // who would be told
    // Small hands press twice: for a moment after a tap, a press there does not mean what the tap has just brought.
    static bool IsEcho(Vec2 canvas);

    static void Deliver(); // called by the scene's frame
};
