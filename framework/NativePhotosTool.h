#pragma once
#include "stage/Sheet.h"
#include <functional>
#include <string>

// The person's pictures.
struct NativePhotosTool {
    static void PickSystemPhoto(std::function<void(const std::string& file)> action); // Says so itself when it cannot.
    // Into the album, if the person allows it; `saved` is called when it lies there.
    static void SavePicture(const Pixels& picture, std::function<void()> saved = nullptr);
    static void SavePicture(const std::string& file); // It lies there already: the album learns of it.
    // The screen, as a file of this name in the app's folder, whose path it gives; `action` is called when it is there.
    static std::string IOSCapture(std::string_view name, std::function<void()> action = nullptr);
};
