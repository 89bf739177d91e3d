/*
 * Offers a fixed list of colours, built at the first call and then shared by reference.
 */
#include "widgets/ColorLibrary.h"
#include "stage/Script.h"

const std::vector<Color>& ColorLibrary::GetColors()
{
    static const std::vector<Color> colors = [] {
        constexpr int bytes[][3] { { 201, 156, 133 }, { 180, 200, 253 }, { 28, 220, 168 }, { 187, 226, 131 },
            { 255, 176, 189 }, { 255, 185, 97 }, { 183, 170, 225 } };
        std::vector<Color> colors;
        // Bytes become parts of 1: 255 gives 1, and 97 about 0.38.
        for (const auto& [r, g, b] : bytes)
            colors.push_back({ float(r) / 255, float(g) / 255, float(b) / 255 });
        return colors;
    }();
    return colors;
}

CALLS(ColorLibrary::GetColors)
