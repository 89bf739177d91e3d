#pragma once
#include <chrono>
#include <cstdint>
#include <string>

// A calendar date and time of day that names no zone, in ticks of 100 ns.
using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
using DateTime = std::chrono::local_time<Ticks>;

DateTime Now(); // as the device's clock shows it
DateTime UtcNow();
DateTime ToLocal(DateTime utc);
DateTime ToUtc(DateTime local);
std::string TextOf(DateTime time); // "2023-03-01 08:00:00"
std::tm CalendarOf(DateTime time); // for fmt: fmt::format("{:%Y-%m-%d}", CalendarOf(birthday))

// In modules and scripts a date is the table that os.date("*t") makes.
struct lua_State;
template <class T> struct LuaReader;
void ToLua(lua_State* lua, DateTime value);
template <> struct LuaReader<DateTime> {
    static DateTime Read(lua_State* lua, int at);
};

// Stamps count from 1970 in UTC. Those that are made and read as "UTC+8" are what is stored and what the server means,
// on whichever device they were made; the others follow the offset that the device's zone had in 1970.
namespace MiscUtils {
int64_t GetTimeStampByDateTime(DateTime inUtc8); // seconds
int64_t GetMillisecondsTimeStampByDateTime(DateTime inUtc8);
DateTime MomentOf(int64_t milliseconds);   // as the clocks of the house showed it, summer time included
DateTime BirthdayOf(int64_t milliseconds); // as it was chosen: a family that moves keeps the day
DateTime GetDateTimeByTimeStamp(int64_t seconds);
DateTime GetDateTimeByMillisecondsTimeStamp(int64_t milliseconds);

DateTime TimestampInSecondsToDateTime(int64_t seconds);
DateTime TimestampInMillisecondsToDateTime(int64_t milliseconds);
int64_t DateTimeToTimestampInSeconds(DateTime local);
int64_t DateTimeToTimestampInMilliseconds(DateTime local);

int GetSubSeconds(DateTime start, DateTime end); // never negative
int DateTimeToAge(DateTime birth);               // completed years; throws for a birth that is still to come
}

namespace RuntimeTool {
int GetAgeByNow(DateTime birth); // compares days of the year, so after a leap year a birthday may come a day late
}
