#pragma once
#include "server/Call.h"

// Courses of training: the daily plan, the camps by their number, and an ability's extra training. Each has days, each
// day has places for games.
constexpr int plan = 0;
constexpr int extraTraining = 100; // and the training's id

struct Slot {
    int64_t id;
    int game;
    bool isDone, isSuccess;
    int star;
};

int NextLevel(const Call& call, int game); // that the child has not won yet, or the last one

std::vector<Slot> SlotsOf(const Call& call, int course, int day);
void FinishSlot(Call& call, int64_t slot, bool isSuccess, int star);

int CurrentDay(const Call& call); // of the plan
void FillTask(const Call& call, int day, protocol::Task& task);
void CloseDay(const Call& call, int day);                  // of the plan, once every step is done
int64_t ReportedAt(const Call& call, int course, int day); // 0 before the report was read
void MarkReported(const Call& call, int course, int day);

bool IsSchoolchild(const Call& call);

// Numbers travel as texts with a point, in every locale.
double NumberIn(const std::string& text); // 0 when it is none
std::string TextOf(double number);
