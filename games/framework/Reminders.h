#pragma once
#include "stage/PerRun.h"
#include <algorithm>

// Who does nothing is reminded again and again; after a minute nobody seems to be there, and it comes ever more rarely,
// until a finger lands.
struct Reminders {
    static float Rarer() { return float(std::max(1, *inVain - 4)); } // so many times the usual wait
    static inline PerRun<int> inVain { 0 };
};
