#pragma once
#include "utils/Files.h"
#include <vector>

// Newer bundles come into a folder beside, where nobody reads them. When the last one is there, all are taken over at
// once.
struct NewContent {
    static Path Folder();
    // Deletes `obsolete` from the downloaded bundles, too. False: it could not begin, and all is as it was.
    static bool TakeOver(const std::vector<std::string>& obsolete);
    static void FinishTakeOver(); // one that was cut off, before any bundle is read
};
