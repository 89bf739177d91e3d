#pragma once
#include "stage/Fields.h"
#include "stage/text/Font.h"
#include <optional>

// How a text is written, as far as it decides where its characters stand.
struct Writing {
    const Font* font = nullptr; // none: the usual face
    float size = 42, lineHeight = 60;
    float spacing = 0; // between characters, in points
    Color color;
    bool isBold = false, isItalic = false;
    bool wraps = true;       // Lines break where the box ends.
    bool isBalanced = false; // Its lines are about as long as each other, and end with a phrase where one ends nearby.
    bool hasTags = true;     // <color=#F74C30>, <size=36>, <b> and <i> are followed, not shown.
    bool hasFixedDigits = false; // All digits are as wide as the widest, so that a counter does not tremble.
};

// "#F74C30", or a name such as "red"
std::optional<Color> ColorOf(std::string_view text);

enum class Fit { Flow, Cut, Shrink };
CHOICES(Fit, Flow, Cut, Shrink)

// A text broken into lines, without drawing it. The lines break where the language allows it: Chinese between any two
// characters, but no line begins with 。 or ends with 《.
struct Lines {
    struct Glyph {
        const Font* font;
        uint32_t glyph;
        uint32_t at;      // the first byte of its character in `shown`
        float x, advance; // its room in the line, in points
        Vec2 shift;       // of its origin from there, on the baseline
        float size;
        Color color;
        bool isItalic;
    };
    struct Line {
        uint32_t first, end; // of its glyphs
        uint32_t from, to;   // its bytes in `shown`; blanks at its end are not counted
        float width, height;
        float size; // of its largest character
    };
    std::string shown; // the text without its tags
    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    float width = 0, height = 0;
    float scale = 1; // below 1 where the text was shrunk
    bool isCut = false;

    // Lays a text into a box; a width or height of 0 is no limit. What it gives is good until the next call.
    static const Lines& Lay(std::string_view text, const Writing& writing, Vec2 box, Fit fit = Fit::Flow);

    int LineOf(uint32_t at) const; // the line in which the character at this byte of `shown` stands
};
