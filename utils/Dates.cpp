#include "utils/Dates.h"
#include "stage/Clock.h"
#include "stage/Script.h"
#include <ctime>
#include <fmt/chrono.h>
#include <stdexcept>

using namespace std::chrono;

namespace {
constexpr hours utc8 { 8 };

seconds OffsetAt(seconds sinceEpoch) // of the device's zone
{
    const std::time_t time = sinceEpoch.count();
    std::tm local {};
    localtime_r(&time, &local);
    return seconds(local.tm_gmtoff);
}
seconds OffsetOf1970() { return OffsetAt(0s); }

template <class Unit> int64_t Count(Ticks sinceEpoch) { return round<Unit>(sinceEpoch).count(); } // halves to even

}

DateTime UtcNow() { return DateTime(floor<Ticks>(duration<double>(Clock::WallSeconds()))); }

DateTime Now() { return ToLocal(UtcNow()); }

DateTime ToLocal(DateTime utc) { return utc + OffsetAt(floor<seconds>(utc.time_since_epoch())); }

DateTime ToUtc(DateTime local)
{
    std::tm fields = CalendarOf(local);
    fields.tm_isdst = -1; // The zone knows.
    return DateTime(seconds(mktime(&fields))) + (local - floor<seconds>(local));
}

std::string TextOf(DateTime time) { return fmt::format("{:%Y-%m-%d %H:%M:%S}", CalendarOf(time)); }

std::tm CalendarOf(DateTime time)
{
    const std::time_t whole = floor<seconds>(time.time_since_epoch()).count();
    std::tm fields {};
    gmtime_r(&whole, &fields);
    return fields;
}

namespace MiscUtils {
int64_t GetTimeStampByDateTime(DateTime inUtc8) { return Count<seconds>(inUtc8.time_since_epoch() - utc8); }
int64_t GetMillisecondsTimeStampByDateTime(DateTime inUtc8)
{
    return Count<milliseconds>(inUtc8.time_since_epoch() - utc8);
}

DateTime MomentOf(int64_t stamp) { return ToLocal(DateTime(milliseconds(stamp))); }
DateTime BirthdayOf(int64_t stamp) { return DateTime(milliseconds(stamp) + utc8); }

DateTime GetDateTimeByTimeStamp(int64_t stamp) { return TimestampInSecondsToDateTime(stamp); }
DateTime GetDateTimeByMillisecondsTimeStamp(int64_t stamp) { return TimestampInMillisecondsToDateTime(stamp); }

DateTime TimestampInSecondsToDateTime(int64_t stamp) { return DateTime(seconds(stamp) + OffsetOf1970()); }
DateTime TimestampInMillisecondsToDateTime(int64_t stamp) { return DateTime(milliseconds(stamp) + OffsetOf1970()); }

int64_t DateTimeToTimestampInSeconds(DateTime local)
{
    return Count<seconds>(local.time_since_epoch() - OffsetOf1970());
}
int64_t DateTimeToTimestampInMilliseconds(DateTime local)
{
    return Count<milliseconds>(local.time_since_epoch() - OffsetOf1970());
}

int GetSubSeconds(DateTime start, DateTime end) { return int(duration_cast<seconds>(abs(end - start)).count()); }

int DateTimeToAge(DateTime birth)
{
    const DateTime now = Now();
    if (birth > now)
        throw std::invalid_argument("不要传入未来的时间！ (dateTime)");

    const year_month_day today(floor<days>(now)), born(floor<days>(birth));
    const bool isBirthdayAhead = month_day(today.month(), today.day()) < month_day(born.month(), born.day());
    return int(today.year()) - int(born.year()) - isBirthdayAhead;
}
}

int RuntimeTool::GetAgeByNow(DateTime birth)
{
    const std::tm today = CalendarOf(Now()), born = CalendarOf(birth);
    const int years = today.tm_year - born.tm_year;
    return today.tm_yday < born.tm_yday ? years - 1 : years;
}

CALLS(MiscUtils::GetTimeStampByDateTime, MiscUtils::GetMillisecondsTimeStampByDateTime, MiscUtils::MomentOf,
    MiscUtils::BirthdayOf, MiscUtils::GetDateTimeByTimeStamp, MiscUtils::GetDateTimeByMillisecondsTimeStamp,
    MiscUtils::TimestampInSecondsToDateTime, MiscUtils::TimestampInMillisecondsToDateTime,
    MiscUtils::DateTimeToTimestampInSeconds, MiscUtils::DateTimeToTimestampInMilliseconds, MiscUtils::GetSubSeconds,
    MiscUtils::DateTimeToAge)

CALLS(RuntimeTool::GetAgeByNow)
