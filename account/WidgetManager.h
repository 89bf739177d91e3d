#pragma once
#include "utils/Dates.h"
#include <string>
#include <vector>

namespace protocol {
class DateTrainingStatusItem;
}

// What the widget on the phone's home screen shows: on which days the child trained.
struct WidgetManager {
    static void SendMessageRequestTrainingDate(); // the server knows; the answer goes on to the widget
    static void SendCalendarDataToNative(const std::vector<protocol::DateTrainingStatusItem>& list);
    static void SendRefreshWidgetNull(); // Nobody is signed in.

    // {"ThisMonth":[{"Date":1,"Week":5,"IsFinish":1,"IsToday":0},…],"ThisWeek":[…],"Vld":1709740800000,"SumDays":3}
    static std::string Calendar(const std::vector<protocol::DateTrainingStatusItem>& list, DateTime now);
};
