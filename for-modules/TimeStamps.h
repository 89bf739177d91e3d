/*
 * Holds a moment as a bare count of its unit, so that seconds and milliseconds are separate types
 * and cannot be mixed up as numbers. Local dates pass through ToUtc on the way in and ToLocal on
 * the way out.
 */
#pragma once
#include "utils/Dates.h"

namespace Orix::CoreModule {

// A count of milliseconds or seconds since 1970 in UTC. Dates are those of the device's zone, summer time included.
template <class Unit> struct TimeStamp {
    explicit TimeStamp(int64_t count)
        : count(count)
    {
    }
    explicit TimeStamp(DateTime local)
        : TimeStamp(std::chrono::duration_cast<Unit>(ToUtc(local).time_since_epoch()).count())
    {
    }
    // Not explicit, unlike the two above, so one unit may be passed where the other is wanted.
    template <class Other> TimeStamp(TimeStamp<Other> other) // toward zero
        : TimeStamp(std::chrono::duration_cast<Unit>(Other(other.count)).count())
    {
    }

    explicit operator int64_t() const { return count; }
    explicit operator DateTime() const { return ToLocal(DateTime(Unit(count))); }
    std::string ToString() const { return TextOf(DateTime(*this)) + " (" + std::to_string(count) + ")"; }

    auto operator<=>(const TimeStamp&) const = default;

    int64_t count;
};

using MillisecondTimeStamp = TimeStamp<std::chrono::milliseconds>;
using UnixTimeStamp = TimeStamp<std::chrono::seconds>;

}

// Hashes the count alone, in step with the defaulted equality.
template <class Unit> struct std::hash<Orix::CoreModule::TimeStamp<Unit>> {
    size_t operator()(Orix::CoreModule::TimeStamp<Unit> stamp) const { return std::hash<int64_t>()(stamp.count); }
};
