#pragma once
#include "stage/Sheet.h"
#include <functional>
#include <string>

// The person's pictures.
struct NativePhotosTool {
    static void PickSystemPhoto(std::function<void(const std::string& file)> action); // Says so itself when it cannot.
    // False: it asks for the permission first, and then the person saves again; or there is no room.
    static bool SavePicture(const Pixels& picture);
};
