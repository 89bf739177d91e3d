#pragma once
#include "server/rules/Course.h"

namespace server {
// The daily plan: a day has three or four games and a report, and the first one begins with a video.
int CurrentDay(const Call& call);
void FillTask(const Call& call, int day, protocol::Task& task);

// The games of days that wait to be begun, in the plan and in camps, follow what the parents have changed.
void DealAnew(const Call& call);

void FinishPlace(Call& call, int64_t place, bool isSuccess, int star); // of any course
void CloseDay(const Call& call, int day);                              // once every step is done
}
