#include "games/game6/Game6Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>
#include <optional>

constexpr int patience = 200; // draws, before something simpler is taken

// Drawn anew until it takes as many numbers as the level is about.
void Game6Controller::NewPuzzle(const Game6Round& round)
{
    HOTFIX(round);
    const int last = currentTargetNum;
    numberSum = 0;
    isSingle = round.formTargetCount == 1;
    for (int draw = 0; draw < patience; ++draw) {
        Draw(round);
        if ((currentTargetNum != last || round.targetMax - round.targetMin < 2)
            && std::ssize(Fewest(formNumGroup, currentTargetNum)) >= round.formTargetCount)
            return;
    }
}

void Game6Controller::Draw(const Game6Round& round)
{
    const int count = round.formTargetCount;
    currentTargetNum = Random::Between(std::min(round.targetMin + 1, round.targetMax), round.targetMax);
    if (currentTargetNum < count * (count + 1) / 2)
        currentTargetNum = round.targetMax;
    formNumGroup = GetNumGroup(count);
    for (int i = 0; i < round.interfereCount; ++i)
        formNumGroup.push_back(GetInterfereNum(round));
}

std::vector<int> Game6Controller::Fewest(const std::vector<int>& numbers, int sum)
{
    HOTFIX_STATIC(numbers, sum);
    std::vector<std::optional<std::vector<int>>> ways(size_t(std::max(sum, 0)) + 1); // to each smaller sum
    ways[0].emplace();
    for (int i = 0; i < std::ssize(numbers); ++i)
        for (int to = sum; to >= numbers[i]; --to) {
            const auto& rest = ways.at(to - numbers[i]);
            auto& way = ways.at(to);
            if (!rest || (way && way->size() <= rest->size() + 1))
                continue;
            way = rest;
            way->push_back(i);
        }
    return ways.back().value_or(std::vector<int>());
}

// Parts of the target, none much larger than the others. The last one is another than those before the one beside it.
std::vector<int> Game6Controller::GetNumGroup(int count) const
{
    std::vector<int> parts(size_t(std::max(count, 0)), 0);
    for (int draw = 0; draw < patience; ++draw) {
        int rest = currentTargetNum;
        bool isFair = true;
        for (auto part = parts.begin(); part != parts.end(); ++part) {
            const int usual = rest / count;
            *part = part + 1 == parts.end() ? rest : rest == 2 ? 1 : Random::Between(usual * 6 / 10, usual + count - 1);
            rest -= *part;
            isFair = isFair && *part >= 1 && std::find(parts.begin(), part, rest) == part;
        }
        if (isFair)
            return parts;
    }
    std::iota(parts.begin(), parts.end(), 1);
    if (count > 0)
        parts.back() = currentTargetNum - count * (count - 1) / 2;
    return parts;
}

int Game6Controller::GetInterfereNum(const Game6Round& round) const
{
    const bool isNew = isSingle || currentTargetNum > 19;
    const int most = isSingle ? round.targetMax : currentTargetNum - 1; // else the largest would always be right
    int number = 1;
    for (int draw = 0; draw < patience; ++draw) {
        number = Random::Between(1, std::max(most, 1));
        std::vector<int> all = formNumGroup;
        all.push_back(number);
        if ((!isNew || std::ranges::find(formNumGroup, number) == formNumGroup.end())
            && std::ssize(Fewest(all, currentTargetNum)) >= round.formTargetCount) // It makes nothing easier.
            break;
    }
    return number;
}

Game6Controller::Sum Game6Controller::Choose(int number)
{
    HOTFIX(number);
    numberSum += number;
    if (numberSum == currentTargetNum)
        return Sum::Right;
    return numberSum > currentTargetNum || isSingle ? Sum::Wrong : Sum::Open;
}

void Game6Controller::GiveBack()
{
    HOTFIX();
    numberSum = 0;
}

CALLS(Game6Controller::Fewest)
