#pragma once
#include "stage/Event.h"
#include "stage/Object.h"

// The one scene, and the order of a frame.
struct Scene {
    static Ref<Object> Root(); // the canvas: its rectangle is the screen in points, its centre the world's origin
    static Vec2 CanvasSize();
    static void SetCanvasSize(Vec2 size);

    static Ref<Object> Find(std::string_view name); // shown ones only, depth first

    // One frame that takes so many seconds of real time. Draws only if someone sees or reads it.
    static void Frame(double seconds);
    static double Rests();             // For so many seconds no frame is needed, unless something comes from outside.
    static void Sleep(double seconds); // in place of the frames that nobody needed: only the clocks go on
    // Ends the run: destroys everything, and puts the static fields back.
    static void EndRun();

    // It stands still with all below it: no updates, no tweens and no waits pass but those in real time. One at a time;
    // none: all goes on.
    static void Hold(Ref<Object> object);
    static bool IsHeld(const Thing* thing); // an object or a component

    static inline Event<bool> onFocus; // won or lost
    static inline Event<bool> onPause; // the app left or came back
    static inline Event<> onQuit;

    // ---- For the stage's own parts ----

    // What changed since the last drawn frame. Objects whose place changed (all below them moved too); and whether
    // something came, went, was shown or hidden, or changed its order.
    static inline std::vector<Ref<Object>> moved;
    static inline bool isRearranged = true;

    static void RunStarts(); // first-frame callbacks, until none is left
    static void RemoveDestroyed();

private:
    friend class Object;
    friend class Component;
    static inline std::vector<Component*> steps, updates, afterUpdates; // in the order of first enabling
    static inline std::vector<Ref<Component>> starts;
    static inline std::vector<Component*> goneComponents;
    static inline std::vector<Object*> goneObjects;
    static void List(Component* component);
};
