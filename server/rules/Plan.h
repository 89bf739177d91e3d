#pragma once
#include "server/rules/Course.h"

namespace server {
// The daily plan: a day has three games and a report, and the first one begins with a video.
int CurrentDay(const Call& call);
void FillTask(const Call& call, int day, protocol::Task& task);

// What the parents thought of that day's games; 0 when they said nothing
protocol::TaskDifficulty DifficultyOf(const Call& call, int day);

void FinishPlace(Call& call, int64_t place, bool isSuccess, int star); // of any course
void CloseDay(const Call& call, int day);                              // once every step is done
}
