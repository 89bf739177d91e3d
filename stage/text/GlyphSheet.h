#pragma once
#include "stage/Graphic.h"
#include "stage/text/Font.h"

// Where the picture of a character stands on the glyph sheet, and how it lies around its origin on the baseline. All
// in pixels.
struct GlyphPicture {
    uint16_t page, x, y, width, height; // width 0: nothing to be seen
    int16_t left, top;
};

// The characters of one face in one size, with an outline around them or without.
class GlyphCut {
public:
    const GlyphPicture& Find(uint32_t glyph)
    {
        if (glyph >= places.size() || places[glyph] == 0)
            Add(glyph);
        return pictures[places[glyph] - 1];
    }

private:
    friend struct GlyphSheet;
    void Add(uint32_t glyph);

    const Font* font;
    int size, outline; // in 64ths of a pixel; how far the outline reaches beyond the character, 0: the character itself
    std::vector<uint16_t> places; // of each glyph, counted from 1; 0: not drawn yet
    std::vector<GlyphPicture> pictures;
};

// All characters that were drawn so far. Each is drawn once for each size that is seen, so that it is sharp; the sheet
// grows by a page when one is full, and only what is new goes to the screen.
struct GlyphSheet {
    static GlyphCut& Cut(const Font& font, float pixels, float outline);
    static Ref<Texture> Page(int number);
    static constexpr int pageSize = 1024;
    static inline float pixelsPerPoint = 1; // as the screen is now
    static float Snap(float points) { return std::round(points * pixelsPerPoint) / pixelsPerPoint; } // to whole pixels
    // How far a smooth edge fades out: a point, or a pixel where that is more
    static float Rim() { return std::max(1.f, 1 / pixelsPerPoint); }

    // Once a frame: begins anew when the screen has another size, or when too much has gathered.
    static void Tidy();
};
