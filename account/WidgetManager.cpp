/*
 * Turns the server's records of training days into the JSON text that the phone's widget shows. A
 * request goes out first; its answer passes through SendCalendarDataToNative into Calendar, and
 * the text goes on to the SDK manager. Calendar depends only on the list and the time it is given,
 * so it can be tried with a fixed day. When nobody is signed in, the pending request is dropped
 * before the empty text is sent, so that a late answer can't fill the widget again.
 */
#include "account/WidgetManager.h"
#include "framework/ThirdPartySdkManager.h"
#include "net/MessageProcessor.h"
#include "net/ServerTimeManager.h"
#include "net/protocol/messages.pb.h"
#include "stage/HotFix.h"
#include "stage/Scene.h"
#include "stage/Script.h"
#include "utils/Json.h"
#include <fmt/chrono.h>
#include <set>

using namespace std::chrono;
using namespace protocol;

void WidgetManager::SendMessageRequestTrainingDate()
{
    HOTFIX_STATIC();
    const auto answered = [](const Msg_S2C& answer) {
        const auto& list = answer.requestuserdatetrainingstatus().list();
        SendCalendarDataToNative({ list.begin(), list.end() });
    };
    MessageProcessor::Await(Scene::Root(), MessageProcessor::Request(REQUEST_USER_DATE_TRAINING_STATUS_C2S), answered,
        nullptr, { .how = Asking::UntilAnswered });
}

void WidgetManager::SendCalendarDataToNative(const std::vector<DateTrainingStatusItem>& list)
{
    HOTFIX_STATIC(list);
    ThirdPartySdkManager::RefreshWidget(Calendar(list, ServerTimeManager::Now()));
}

void WidgetManager::SendRefreshWidgetNull()
{
    HOTFIX_STATIC();
    // The answer would tell of who has left.
    MessageProcessor::StopWaiting(Scene::Root(), REQUEST_USER_DATE_TRAINING_STATUS_C2S);
    ThirdPartySdkManager::RefreshWidget("");
}

std::string WidgetManager::Calendar(const std::vector<DateTrainingStatusItem>& list, DateTime now)
{
    HOTFIX_STATIC(list, now);
    // Days are compared as text, so a record's date must be padded like "2024-03-05" to be found.
    std::set<std::string> trained;
    for (const DateTrainingStatusItem& item : list) // Of two records of a day the later one counts.
        if (item.hasfinishedtrain() == 1 || item.hasfinishedgame() == 1)
            trained.insert(item.date());
        else
            trained.erase(item.date());
    const local_days today = floor<days>(now);
    const auto isTrained = [&](local_days day) {
        return trained.contains(fmt::format("{:%Y-%m-%d}", CalendarOf(day)));
    };
    const auto describe = [&](local_days first, local_days end) {
        Json rows { Json::Array() };
        for (local_days day = first; day < end; day += days(1)) {
            Json row { Json::Object() };
            row.Set("Date", CalendarOf(day).tm_mday);
            row.Set("Week", CalendarOf(day).tm_wday);
            row.Set("IsFinish", int(isTrained(day)));
            row.Set("IsToday", int(day == today));
            rows.Add(row);
        }
        return rows;
    };
    const year_month_day date { today };
    const year_month month = date.year() / date.month();
    // The difference of two weekdays is 0 to 6, so a Sunday goes back six days: 10 March 2024
    // gives 4 March.
    const local_days monday = today - (weekday(today) - Monday);
    // Today adds a day when trained but doesn't end the run when not: with the 8th and 9th
    // trained, the 10th shows 2.
    int run = isTrained(today);
    for (local_days day = today - days(1); isTrained(day); day -= days(1))
        ++run;

    Json calendar { Json::Object() };
    // The end is exclusive, and December plus one month is January of the next year.
    calendar.Set("ThisMonth", describe(local_days(month / 1), local_days((month + months(1)) / 1)));
    calendar.Set("ThisWeek", describe(monday, monday + days(7)));
    calendar.Set("Vld", MiscUtils::GetMillisecondsTimeStampByDateTime(today + days(1)));
    calendar.Set("SumDays", run);
    return calendar.Write();
}

CALLS(WidgetManager::SendMessageRequestTrainingDate, WidgetManager::SendCalendarDataToNative,
    WidgetManager::SendRefreshWidgetNull, WidgetManager::Calendar)
