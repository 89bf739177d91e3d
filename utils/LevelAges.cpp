/*
 * Translates between a game's levels and children's ages. Of reads the game's table or
 * interpolates in levelsByAge, Hardest inverts it by search, and AtFirst estimates an age to begin
 * with.
 */
#include "utils/LevelAges.h"
#include <algorithm>

// Which level a game of twenty has for children of three, of four, … and of ten; others spread the ages alike.
constexpr double levelsByAge[] = { 1, 4, 7, 9, 12, 15, 17, 20 };
constexpr int firstAge = 3;

double LevelAges::Of(int level, int levels, const std::vector<double>& ages)
{
    if (!ages.empty())
        return ages[std::clamp<int>(level, 1, int(ages.size())) - 1];
    // Level 3 of 5 becomes 10.5 of 20, halfway between 9 (age 6) and 12 (age 7): 6.5 years.
    const double of20 = levels > 1 ? 1 + (level - 1) * 19.0 / (levels - 1) : 1;
    const auto next = std::ranges::upper_bound(levelsByAge, of20);
    if (next == std::begin(levelsByAge))
        return firstAge;
    const double from = next[-1], age = firstAge + double(next - 1 - levelsByAge);
    return next == std::end(levelsByAge) ? age : age + (of20 - from) / (*next - from);
}

int LevelAges::Hardest(int levels, const std::vector<double>& ages, double age)
{
    // From the top, since a table need not rise steadily. Level 1 remains even if it is too hard.
    int level = levels;
    while (level > 1 && Of(level, levels, ages) > age)
        --level;
    return level;
}

double LevelAges::AtFirst(int64_t birthday, bool isSchoolchild, int64_t now)
{
    constexpr double year = 31'556'952'000, least = 2.5, most = 11;
    if (birthday)
        return std::clamp((double(now) - double(birthday)) / year - 0.5, least, most);
    return isSchoolchild ? 7.5 : 4;
}
