#pragma once
#include <atomic>

// The one source of time. A script can hold, step or scale it; nothing in the app asks another clock.
struct Clock {
    static inline double now = 0;  // Seconds of game time since the start: scaled, and standing still while paused
    static inline double real = 0; // Seconds of real time since the start, sleep of the device included
    static inline float step = 0;  // What the last frame took, in game time
    static inline float realStep = 0;
    static inline float scale = 1;
    static inline long frame = 0;

    static constexpr float fixedStep = 0.02f;  // Contacts are tested this often, whatever the frame rate.
    static constexpr float longestStep = 0.1f; // After a pause of the app nothing jumps to its end.

    static double WallSeconds(); // Since 1970; a script sets where it starts.
    static void StartWallAt(double seconds);

    // Work on other threads whose result the scene waits for, each for as long as its Awaited lives. A script lets no
    // time pass meanwhile, and so it sees the same each time.
    struct Awaited {
        Awaited() { ++count; }
        Awaited(const Awaited&) { ++count; }
        ~Awaited() { --count; }
        static inline std::atomic<int> count = 0;
    };
};
