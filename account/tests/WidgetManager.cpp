/*
 * Builds calendars for fixed days, parses the text again and compares single columns of it. On
 * makes the records and the calendar, and Column joins one key of all rows into a string, so that
 * a whole week is compared at once.
 */
#include "account/WidgetManager.h"
#include "net/protocol/messages.pb.h"
#include "utils/Json.h"
#include <gtest/gtest.h>

using namespace std::chrono;

// The calendar of a day at noon, after training on the days `trained`
static Json On(year_month_day today, std::initializer_list<const char*> trained = {})
{
    std::vector<protocol::DateTrainingStatusItem> list;
    for (const char* date : trained) {
        // Only the game flag is set, which proves that one of the two flags is enough.
        list.emplace_back().set_date(date);
        list.back().set_hasfinishedgame(1);
    }
    const std::string text = WidgetManager::Calendar(list, local_days(today) + 12h);
    EXPECT_EQ(text.find(' '), text.npos);
    return *Json::Parse(text);
}

static std::string Column(const Json& days, const char* key)
{
    std::string cells;
    for (const Json& day : days.Rows())
        cells += day[key].Text() + " ";
    return cells;
}

TEST(WidgetManager, ShowsTheMonthAndTheWeekAroundToday)
{
    const Json wednesday = On(2024y / 3 / 6, { "2024-03-05" });
    EXPECT_EQ(wednesday["ThisMonth"].Count(), 31);
    // The fifth row of the month and the second of the week are both Tuesday the 5th, so they must
    // read alike.
    EXPECT_EQ(wednesday["ThisMonth"][4].Text(), wednesday["ThisWeek"][1].Text());
    EXPECT_EQ(Column(wednesday["ThisWeek"], "Date"), "4 5 6 7 8 9 10 ");
    EXPECT_EQ(Column(wednesday["ThisWeek"], "Week"), "1 2 3 4 5 6 0 ");
    EXPECT_EQ(Column(wednesday["ThisWeek"], "IsFinish"), "0 1 0 0 0 0 0 ");
    EXPECT_EQ(Column(wednesday["ThisWeek"], "IsToday"), "0 0 1 0 0 0 0 ");
    EXPECT_EQ(wednesday["Vld"].Text(), "1709740800000"); // the 7th, 00:00 in UTC+8

    // A Sunday closes the week that began on the 4th; it doesn't open the next one.
    EXPECT_EQ(Column(On(2024y / 3 / 10)["ThisWeek"], "IsToday"), "0 0 0 0 0 0 1 ");
    // The week runs over the end of the month, so 1 March shows as trained there though ThisMonth
    // stops at the 29th.
    const Json leapDay = On(2024y / 2 / 29, { "2024-03-01" });
    EXPECT_EQ(leapDay["ThisMonth"].Count(), 29);
    EXPECT_EQ(Column(leapDay["ThisWeek"], "Date"), "26 27 28 29 1 2 3 ");
    EXPECT_EQ(Column(leapDay["ThisWeek"], "IsFinish"), "0 0 0 0 1 0 0 ");
}

TEST(WidgetManager, CountsTheDaysInARow)
{
    const auto run = [](auto trained) { return On(2024y / 3 / 10, trained)["SumDays"].Text(); };
    using Days = std::initializer_list<const char*>;
    EXPECT_EQ(run(Days {}), "0");
    EXPECT_EQ(run(Days { "2024-03-08", "2024-03-09" }), "2"); // Today may still come.
    EXPECT_EQ(run(Days { "2024-03-08", "2024-03-09", "2024-03-10" }), "3");
    // The gap on the 9th leaves today alone in the run.
    EXPECT_EQ(run(Days { "2024-03-08", "2024-03-10" }), "1");
}
