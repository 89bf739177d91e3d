#pragma once
#include "stage/Log.h"
#include "utils/Files.h"
#include <atomic>

// One file for each run holds its errors. It is made with the first one, and sent in at the next start.
struct LogUtils {
    static void Log(std::string_view message); // to the console, and only while debugging
    static void LogError(std::string_view message, bool containStackTrace);
    // Errors and exceptions only. The app's root makes it the receiver of the stage's log.
    static void LogToFile(std::string_view condition, std::string_view stackTrace, LogKind kind);
    static void RefreshOrCreateFile(); // makes the file, and puts the user's id into its name once it is known
    static void AssertUnreachable() { }

    static const Path& CurrentFile(); // empty until something went wrong; the upload at the start must leave it out

    // What the floors above know. Without an owner there is no file.
    struct Owner {
        Path folder;
        std::string userId, device, channel, version;
    };
    static inline Owner (*owner)() = nullptr;
    static inline std::atomic<bool> isDebugLog = false; // the switch of the app's root; any thread asks it
};
