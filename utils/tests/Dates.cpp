#include "utils/Dates.h"
#include <cstdlib>
#include <gtest/gtest.h>

using namespace MiscUtils;
using namespace std::chrono;

static DateTime At(int year, unsigned month, unsigned day, Ticks time = {})
{
    return local_days(std::chrono::year(year) / int(month) / int(day)) + time;
}

static void SetZone(const char* zone)
{
    setenv("TZ", zone, 1);
    tzset();
}

TEST(Dates, StampsFollowTheirZones)
{
    struct Case {
        const char* zone;
        hours offsetIn1970;
    };
    for (const auto& [zone, offset] : { Case { "Asia/Shanghai", 8h }, { "America/New_York", -5h }, { "UTC", 0h } }) {
        SetZone(zone);
        EXPECT_EQ(GetTimeStampByDateTime(At(1970, 1, 1, 8h + 1s)), 1) << zone; // whichever the device's zone
        EXPECT_EQ(GetDateTimeByTimeStamp(1), At(1970, 1, 1, 1s) + offset) << zone;
        EXPECT_EQ(BirthdayOf(GetMillisecondsTimeStampByDateTime(At(2019, 5, 1))), At(2019, 5, 1)) << zone;

        const int64_t summer = 1'688'169'600'000; // 2023-07-01 00:00 UTC: daylight saving does not count
        const DateTime shown = At(2023, 7, 1) + offset;
        EXPECT_EQ(TimestampInMillisecondsToDateTime(summer), shown) << zone;
        EXPECT_EQ(DateTimeToTimestampInMilliseconds(shown), summer) << zone;
        EXPECT_EQ(DateTimeToTimestampInSeconds(shown), summer / 1000) << zone;
    }
    SetZone("America/New_York");
    EXPECT_EQ(TextOf(ToLocal(At(2023, 7, 1))), "2023-06-30 20:00:00"); // but for clocks it does
    EXPECT_EQ(MomentOf(1'688'169'600'000), At(2023, 6, 30, 20h));
    EXPECT_EQ(ToUtc(At(2023, 6, 30, 20h + 5ms)), At(2023, 7, 1, 5ms));
    SetZone("UTC");
}

TEST(Dates, HalvesRoundToEvenAndDifferencesTowardZero)
{
    EXPECT_EQ(GetMillisecondsTimeStampByDateTime(At(1970, 1, 1, 8h + 2500us)), 2);
    EXPECT_EQ(GetMillisecondsTimeStampByDateTime(At(1970, 1, 1, 8h + 3500us)), 4);
    EXPECT_EQ(GetSubSeconds(At(2023, 1, 1, 2900ms), At(2023, 1, 1)), 2);
    EXPECT_EQ(GetSubSeconds(At(2023, 1, 1), At(2023, 1, 1, 2900ms)), 2);
}

TEST(Dates, AgesAreCompletedYears)
{
    const year_month_day today(floor<days>(Now()));
    const DateTime tenYearsAgo = local_days(today - years(10));
    EXPECT_EQ(DateTimeToAge(tenYearsAgo), 10);
    EXPECT_EQ(DateTimeToAge(tenYearsAgo + 24h), 9);
    EXPECT_THROW(DateTimeToAge(Now() + 1s), std::invalid_argument);
    EXPECT_EQ(RuntimeTool::GetAgeByNow(tenYearsAgo - 48h), 10);
    EXPECT_EQ(RuntimeTool::GetAgeByNow(tenYearsAgo + 48h), 9);
}
