#pragma once
#include "utils/Files.h"

// What the app remembers between two runs, by name. Written to its file at the end of each frame that changed
// something: children press the home key in the middle of things.
struct Preferences {
    static void Open(const Path& file); // A damaged file counts as empty, and is kept beside the new one.
    static void Save();                 // does nothing when nothing has changed
    static bool IsSaved();

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();

    // What was stored as another kind counts as not there.
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = "");
    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string_view value);
};
