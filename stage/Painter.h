#pragma once
#include "stage/Graphic.h"

// Keeps the triangles of all that is shown. A touched object rewrites its own corners; only when something came, went
// or changed places are order and batches made anew; a still frame changes nothing.
struct Painter {
    struct Batch {
        Ref<Texture> texture; // none: white
        uint32_t end;         // The corner after its last one
    };
    static inline std::vector<Vertex> points; // on the canvas
    static inline std::vector<uint32_t> corners;
    static inline std::vector<Batch> batches;

    // What whoever draws has not taken over yet: the points from first to last, and the corners
    static inline uint32_t firstChanged = ~0u, lastChanged = 0;
    static inline bool hasNewCorners = false;

    static void Update(); // brings all up to date with the scene

private:
    friend class Graphic;
    static inline std::vector<Ref<Graphic>> redrawn;

    static void Rebuild();
    static void Collect(const Object& object);
    static void Add(Graphic& graphic);
    static void Redraw(Graphic& graphic);
    static void PlaceBelow(const Object& object);
    static void Place(const Graphic& graphic);
    static void MakeBatches();
};
