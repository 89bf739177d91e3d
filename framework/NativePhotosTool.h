#pragma once
#include "stage/Sheet.h"
#include <functional>
#include <string>

// The person's pictures.
struct NativePhotosTool {
    static bool HasGallery(); // A desktop has none.
    static void PickSystemPhoto(std::function<void(const std::string& file)> action);
    // Asks for the permission first where there must be one; then the person saves again.
    static void SavePicture(const Pixels& picture);
};
