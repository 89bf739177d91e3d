#pragma once
#include "stage/Graphic.h"

class Mask;

// Keeps the triangles of all that is shown. A touched object rewrites its own corners; only when something came, went
// or changed places are order and batches made anew; a still frame changes nothing.
struct Painter {
    enum class Step : uint8_t {
        Draw,    // triangles
        Begin,   // What follows is drawn into a layer of its own,
        End,     // until here;
        Through, // then the layer is seen through these triangles.
    };
    struct Batch {
        Step step;
        int clip;             // the place in `clips`
        Ref<Texture> texture; // none: white
        uint32_t end;         // The corner after its last one
        bool isSharp = true;  // All of it stands on whole pixels.
    };
    struct Clip { // Nothing is drawn outside of it.
        Mask* mask;
        int above; // the one that it lies in itself
        bool isPlain;
        Rect area; // on the canvas
    };
    static inline std::vector<Vertex> points; // on the canvas
    static inline std::vector<uint32_t> corners;
    static inline std::vector<Batch> batches;
    static inline std::vector<Clip> clips; // The first is the whole canvas.

    // What whoever draws has not taken over yet: the points from first to last, and the corners
    static inline uint32_t firstChanged = ~0u, lastChanged = 0;
    static inline bool hasNewCorners = false;
    // Since the last drawing: how far something has moved at most, in points (a shade counts as one), and where
    static inline float stirred = 0;
    static inline Rect stirredArea { { INFINITY, INFINITY }, { -INFINITY, -INFINITY } };
    static inline float farthest = 0;              // that one thing has moved in this frame
    static inline const Object* leftOut = nullptr; // by who looks at what lies behind it
    static void Rest();
    static bool HasChanged() { return firstChanged < lastChanged || hasNewCorners; }

    static inline std::vector<Ref<Graphic>> redrawn; // Their looks changed since the last drawn frame.

    static void Update();      // brings all up to date with the scene
    static void KeepCovered(); // the pictures of what waits below another one
    static void Skip();        // Nobody looks at this frame: what changed is kept for the next one that is seen.
    static Rect Show(
        const Object& object); // this one and what lies below it, alone, until the next update; tells where

private:
    friend class Graphic;

    static void Rebuild(const Object& root);
    static void Collect(const Object& object, float opacity, int clip);
    static void Add(Graphic& graphic, float opacity);
    static void DrawMesh(Graphic& graphic);
    static void Redraw(Graphic& graphic);
    static void PlaceBelow(const Object& object, float opacity);
    static void Place(Graphic& graphic);
    static Rect Bounds(const Graphic& graphic);
    static bool PlaceClips();
    static bool CoversAll(const Graphic& graphic);
    static size_t FirstSeen();
    static void MakeBatches(size_t from);
    static float OpacityOf(const Object& object);
};
