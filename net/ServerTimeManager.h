#pragma once
#include "stage/Ref.h"
#include "utils/Dates.h"
#include <functional>

// The server's clock, so that a wrong one on the device confuses no day. Until the server has told its time, the
// device's has to do.
struct ServerTimeManager {
    static void RequestServerTime(std::function<void()> success = nullptr);
    static bool IsKnown(); // The server has told it since the start.
    static DateTime Now(); // in the device's zone
    static DateTime Today();
    static int64_t GetServerTimestamp();   // seconds since 1970
    static void Set(int64_t milliseconds); // since 1970; each answer of the server that tells the time comes here
};
