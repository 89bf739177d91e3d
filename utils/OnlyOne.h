#pragma once
#include "utils/Files.h"

// One app for each folder of data: two would overwrite each other's settings.
struct OnlyOne {
    static bool Take(const Path& folder); // False: another app has it, and was asked to come to the front.
    static bool WasAsked();               // that, since the last question
};
