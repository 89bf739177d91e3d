#include "games/game6/Game6Controller.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

constexpr int patience = 200; // draws, before something simpler is taken

void Game6Controller::NewPuzzle(const Game6Round& round)
{
    const int last = currentTargetNum, count = round.formTargetCount;
    for (int draw = 0; draw < patience && (draw == 0 || currentTargetNum == last); ++draw)
        currentTargetNum = Random::Between(std::min(round.targetMin + 1, round.targetMax), round.targetMax);
    if (currentTargetNum < count * (count + 1) / 2)
        currentTargetNum = round.targetMax;
    numberSum = 0;
    isSingle = count == 1;
    formNumGroup = GetNumGroup(count);
    for (int i = 0; i < round.interfereCount; ++i)
        formNumGroup.push_back(GetInterfereNum(round));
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
        if (!isNew || std::ranges::find(formNumGroup, number) == formNumGroup.end())
            break;
    }
    return number;
}

Game6Controller::Sum Game6Controller::Choose(int number)
{
    numberSum += number;
    if (numberSum == currentTargetNum)
        return Sum::Right;
    return numberSum > currentTargetNum || isSingle ? Sum::Wrong : Sum::Open;
}
