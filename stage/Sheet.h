#pragma once
#include "stage/Geometry.h"
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A picture of a sheet: which of its pixels, and how they are laid over an object.
struct SheetPicture {
    std::string name;                                  // in lower case
    int page = 0, x = 0, y = 0, width = 0, height = 0; // where its pixels lie; y counts down from the page's upper edge
    Vec2 size;                                         // its own size in points, the margin left out
    // How far the pixels reach beyond that size, in points: room for the shadow. Below 0 where nothing is drawn. It
    // grows with a picture that is drawn larger, but not with one of nine parts.
    Edges margin;
    // The edges of a picture of nine parts that keep their size, in points from the outermost pixel. All 0: one part.
    Edges fixed;

    bool IsNinePart() const { return fixed != Edges {}; }

    // A full background has a copy of a quarter of its size beside it, for lists; it bears this mark behind its name.
    static constexpr int smaller = 4;
    static constexpr char smallMark = '~';
    static bool HasSmall(int width, int height) { return width * height >= 1200 * 1200; }
};

struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba; // multiplied by alpha; the upper row first
};

// Pictures that are loaded together, on one or more pages. Around each picture its outermost pixels are repeated, so
// that neighbours do not shine through.
class Sheet {
public:
    static std::optional<Sheet> Read(std::string bytes); // none when these are no sheet
    static std::string Write(std::span<const SheetPicture> pictures, std::span<const Pixels> pages);

    const std::vector<SheetPicture>& Pictures() const { return pictures; } // in the order of their names
    const SheetPicture* Find(std::string_view name) const;                 // nullptr when it is not there

    int Pages() const { return int(pages.size()); }
    // A full background stands on a page of its own: unpack only what is shown (4 ms for a whole screen). Any thread.
    std::optional<Pixels> Unpack(int page) const; // none when its bytes are damaged
    int WidthOf(int page) const { return pages.at(page).width; }
    int HeightOf(int page) const { return pages.at(page).height; }

private:
    struct Page {
        int width, height;
        size_t at, length;
    };
    std::string bytes;
    std::vector<SheetPicture> pictures;
    std::vector<Page> pages;
};
