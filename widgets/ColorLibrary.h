#pragma once
#include "stage/Geometry.h"
#include <vector>

// Friendly colours to choose from
struct ColorLibrary {
    static const std::vector<Color>& GetColors();
};
