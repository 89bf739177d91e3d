#pragma once
#include "utils/Preferences.h"

// The screen draws as often as its display can, at most 120 times a second, whatever was chosen here.
struct FPSManager {
    static void SetHightFPS(bool isHight) { Preferences::SetInt("FPSToggle", isHight); }
    static bool IsHightFPS() { return Preferences::GetInt("FPSToggle", 1) == 1; }
};
