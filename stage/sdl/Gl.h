#pragma once
#include "stage/Geometry.h"
#include "stage/Sheet.h"

class Texture;

// What the painter has kept goes to the graphics chip here.
struct Gl {
    static void Start(); // A context is there.
    static void Stop();
    static bool HasChip(); // false: the processor draws
    // A view of the canvas; what lies outside the part stays as it was drawn before.
    static void Draw(int width, int height, const Rect& view, Color background, const Rect& part);
    static void DrawIntoPicture(int width, int height); // instead of the window from here on; 0: the window again
    static bool ShowPicture(int width, int height);     // in a window of that size; false: it was drawn there already
    // How many pictures ago the window's next one was its last: what has changed since is missing there. 0: nobody
    // knows.
    static int WindowAge();
    static bool TellsWindowAge();
    static Pixels Read(int x, int y, int width, int height); // of what was drawn last; from the upper left corner
    static Pixels DrawAlone(int width, int height, const Rect& view); // beside all that, with nothing behind it

    static constexpr uint32_t blueFirst = 0x80e1; // GL_BGRA_EXT
    static inline uint32_t colors = 0;            // the order of a picture's: without a chip that of the window
    // levels: with room for so many copies in all, each of half the size. They have to be told at once, or the driver
    // makes it twice.
    static uint32_t NewTexture(uint32_t format, int width, int height, const void* bytes, int levels = 1);
    static uint32_t Find(Texture& texture); // with all that was written to it
    static void Forget(Texture& texture);

    // What a browser does in another way (web/Chip.cpp)
    static bool StillShowsLast(); // after a picture was given to the window
    static void Write(uint32_t buffer, size_t first, const void* bytes, size_t size); // Nobody reads it now.
    using Mark = struct __GLsync*;
    static Mark SetMark(); // at the end of all that was drawn so far
    static void Await(Mark mark);
    static uint32_t NewMask(int width, int height); // A texture of one channel, which counts as all four
    static void WriteMask(int x, int y, int width, int height, const std::vector<uint8_t>& bytes);

private:
    static void KeepTextures();
    static inline bool isRunning = false;
    static inline bool hasFastWays = false; // for rectangles, without a chip
    static inline bool keepsWindow = false; // Its next picture begins as its last one.
};
