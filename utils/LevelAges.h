#pragma once
#include <cstdint>
#include <vector>

// For children of how many years a game's levels are made, and what a child gets of it that has not played it yet. The
// server goes by it, and the device where nobody can be asked.
namespace LevelAges {
// ages: what the game's table says, by level; without them the levels lead from 3 years to 10.
double Of(int level, int levels, const std::vector<double>& ages);
int Hardest(int levels, const std::vector<double>& ages, double age); // the last one that is not above it

// At which a child plays of whom nothing else is known. birthday: milliseconds since 1970, 0: unknown
double AtFirst(int64_t birthday, bool isSchoolchild, int64_t now);

// A level for children half a year younger brings three stars in six of ten plays, and one game in a hundred is lost.
constexpr double ease = 0.5, toGetToKnowIt = 0.4, reach = 0.2; // reach: so far above it levels are open
}
