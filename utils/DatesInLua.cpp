#include "stage/Script.h"
#include "utils/Dates.h"

namespace {
struct Calendar {
    FIELDS(year, month, day, hour, min, sec, milliseconds)
    int year = 1970, month = 1, day = 1, hour = 0, min = 0, sec = 0;
    int milliseconds = 0; // which os.date knows nothing of
};
}

void ToLua(lua_State* lua, DateTime value)
{
    using namespace std::chrono;
    const std::tm date = CalendarOf(value);
    const auto part = duration_cast<milliseconds>(value - floor<seconds>(value));
    ToLua(lua,
        Calendar { date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, date.tm_hour, date.tm_min, date.tm_sec,
            int(part.count()) });
}

DateTime LuaReader<DateTime>::Read(lua_State* lua, int at)
{
    using namespace std::chrono;
    const Calendar date = FromLua<Calendar>(lua, at);
    const year_month_day day { year(date.year), month(unsigned(date.month)), std::chrono::day(unsigned(date.day)) };
    if (!day.ok())
        throw std::invalid_argument("there is no such day");
    return local_days(day) + hours(date.hour) + minutes(date.min) + seconds(date.sec) + milliseconds(date.milliseconds);
}
