#pragma once
#include "stage/Hook.h"
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Bundles and pictures have the same name in upper and lower case. Chinese letters stay as they are.
std::string LowerName(std::string_view name);

// How the stage finds what is packed into bundles.
struct Assets {
    // The bytes of a sheet of pictures, by its folder: "Common/Button". The app puts its bundles behind it.
    static inline Hook<std::optional<std::string>(std::string_view sheet)> findSheet;

    // On test channels what is missing leaves a visible mark, on others nothing.
    static inline bool showsMissing = false;

    // Finds sheets, sounds, fonts and templates in a folder of packed bundles.
    static void UseFolder(const std::string& folder);
};
