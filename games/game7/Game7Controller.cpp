#include "games/game7/Game7Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

constexpr int none = -1;

static std::vector<int> Shuffled(int count, int first = 0)
{
    std::vector<int> all(size_t(count), 0);
    std::iota(all.begin(), all.end(), first);
    std::ranges::shuffle(all, Random());
    return all;
}

void Game7Controller::CreateGame(const Game7Round& round, bool isWinding)
{
    HOTFIX(round, isWinding);
    palaceNum = round.palaceCount;
    const bool isRegular = !round.isGroup && (palaceNum == 3 || palaceNum == 4 || palaceNum == 6);
    const int gaps = std::max(Count() - round.knownCount, 0);
    constexpr int draws = 1000;
    Game7Controller fullest; // So few known cells may leave it open: then it has some more.
    const auto open = [](const Game7Controller& board) { return std::ranges::count(board.inputNum, 0); };
    for (int draw = 0; draw < draws; ++draw) {
        if (isRegular)
            CreatePalace();
        else if (!CreateRandomGroup(isWinding))
            continue;
        int patience = 2000;
        answerNum.assign(size_t(Count()), 0);
        if (!Fill(0, patience))
            continue;
        DeletePartData(round);
        if (open(*this) == gaps && (gaps == 0 || Steps() >= round.steps))
            return;
        if (open(*this) > open(fullest))
            fullest = *this;
    }
    if (open(fullest) > 0) {
        *this = fullest;
        return;
    }
    for (int i = 0; i < Count(); ++i) { // Each row has a colour, and begins with another numeral.
        groupIndex[i] = i / palaceNum;
        answerNum[i] = (i / palaceNum + i) % palaceNum + 1;
    }
    DeletePartData(round);
}

void Game7Controller::Place(std::vector<int> colors, std::vector<int> numerals, const std::vector<int>& gaps)
{
    HOTFIX(colors, numerals, gaps);
    groupIndex = std::move(colors);
    answerNum = inputNum = std::move(numerals);
    palaceNum = int(std::sqrt(float(answerNum.size())));
    isInnate.assign(answerNum.size(), true);
    for (const int gap : gaps) {
        inputNum.at(gap) = 0;
        isInnate[gap] = false;
    }
}

// ---- What is on the board ----

bool Game7Controller::IsBeside(int cell, int other) const
{
    HOTFIX(cell, other);
    const bool isSameColor = groupIndex.at(cell) == groupIndex.at(other);
    return cell != other
        && (isSameColor || cell / palaceNum == other / palaceNum || cell % palaceNum == other % palaceNum);
}

bool Game7Controller::Fits(const std::vector<int>& numerals, int cell, int numeral) const
{
    for (int other = 0; other < Count(); ++other)
        if (numerals[other] == numeral && IsBeside(cell, other))
            return false;
    return true;
}

bool Game7Controller::IsClash(int cell) const
{
    HOTFIX(cell);
    const int numeral = inputNum.at(cell);
    return numeral > 0 && !Fits(inputNum, cell, numeral);
}

bool Game7Controller::IsWon() const
{
    HOTFIX();
    for (int cell = 0; cell < Count(); ++cell)
        if (inputNum[cell] == 0 || IsClash(cell))
            return false;
    return true;
}

std::vector<int> Game7Controller::Completed(int cell) const
{
    HOTFIX(cell);
    const int group = groupIndex.at(cell);
    std::vector<int> all;
    const auto add = [&](auto&& isInIt) {
        std::vector<int> part;
        for (int other = 0; other < Count(); ++other)
            if (isInIt(other))
                part.push_back(other);
        std::vector<int> numerals;
        for (const int one : part)
            numerals.push_back(inputNum[one]);
        std::ranges::sort(numerals);
        if (numerals.front() > 0 && std::ranges::adjacent_find(numerals) == numerals.end())
            all.insert(all.end(), part.begin(), part.end());
    };
    add([&](int other) { return other / palaceNum == cell / palaceNum; });
    add([&](int other) { return other % palaceNum == cell % palaceNum; });
    add([&](int other) { return groupIndex[other] == group; });
    return all;
}

int Game7Controller::Next() const
{
    HOTFIX();
    int gap = none;
    for (int cell = 0; cell < Count(); ++cell) {
        if (isInnate[cell])
            continue;
        if (IsClash(cell) && inputNum[cell] != answerNum[cell])
            return cell;
        int fitting = 0;
        for (int numeral = 1; inputNum[cell] == 0 && numeral <= palaceNum; ++numeral)
            fitting += Fits(inputNum, cell, numeral);
        if (fitting == 1)
            gap = cell;
    }
    return gap;
}

// ---- Colours ----

void Game7Controller::CreatePalace()
{
    const int height = palaceNum == 3 ? 1 : 2, width = palaceNum / height, across = palaceNum / width;
    groupIndex.resize(size_t(Count()));
    for (int cell = 0; cell < Count(); ++cell)
        groupIndex[cell] = cell / palaceNum / height * across + cell % palaceNum / width;
}

// Each grows from the first free cell of the first column that has one, round where it began, or on from its last cell,
// so that it winds. None may be shut in.
bool Game7Controller::CreateRandomGroup(bool isWinding)
{
    groupIndex.assign(size_t(Count()), none);
    const auto freeBeside = [this](int cell) {
        std::vector<int> free;
        for (const int other : { cell - palaceNum, cell + palaceNum, cell - 1, cell + 1 })
            if (other >= 0 && other < Count() && groupIndex[other] == none
                && (other / palaceNum == cell / palaceNum || other % palaceNum == cell % palaceNum))
                free.push_back(other);
        return free;
    };
    for (int color = 0; color < palaceNum; ++color) {
        std::vector<int> cells;
        for (int i = 0; cells.empty(); ++i)
            if (const int cell = i % palaceNum * palaceNum + i / palaceNum; groupIndex[cell] == none)
                cells.push_back(cell);
        groupIndex[cells[0]] = color;
        while (std::ssize(cells) < palaceNum) {
            std::vector<int> free = isWinding ? freeBeside(cells.back()) : std::vector<int>();
            for (size_t i = 0; free.empty() && i < cells.size(); ++i)
                free = freeBeside(cells[i]);
            if (free.empty())
                return false;
            cells.push_back(Linq::Random(free));
            groupIndex[cells.back()] = color;
        }
    }
    return true;
}

// ---- Numerals ----

bool Game7Controller::Fill(int cell, int& patience)
{
    if (cell == Count())
        return true;
    if (--patience < 0)
        return false;
    for (const int numeral : Shuffled(palaceNum, 1)) {
        if (!Fits(answerNum, cell, numeral))
            continue;
        answerNum[cell] = numeral;
        if (Fill(cell + 1, patience))
            return true;
        answerNum[cell] = 0;
    }
    return false;
}

using Part = int (*)(const Game7Controller&, int cell);
static constexpr Part parts[] = {
    [](const Game7Controller& board, int cell) { return board.groupIndex[cell]; },
    [](const Game7Controller& board, int cell) { return cell / board.palaceNum; },
    [](const Game7Controller& board, int cell) { return cell % board.palaceNum; },
};

// A gap that is alone in its colour, row or column is told without a look at the two others; two to four keep each
// other company, best three, and more make a hole.
int Game7Controller::Company(int cell) const
{
    constexpr std::array worth { -2, 1, 2, 1 }; // by how many are there already
    int company = 0;
    for (const Part part : parts) {
        size_t gaps = 0;
        for (int other = 0; other < Count(); ++other)
            gaps += !isInnate[other] && part(*this, other) == part(*this, cell);
        company += gaps < worth.size() ? worth[gaps] : -int(gaps);
    }
    return company;
}

// Small boards get first one gap in each colour, row and column, then anywhere; on large and crooked ones gaps keep
// each other company. The child need never guess.
void Game7Controller::DeletePartData(const Game7Round& round)
{
    constexpr int large = 6;
    const bool hasCompany = palaceNum >= large || round.isGroup;
    inputNum = answerNum;
    isInnate.assign(size_t(Count()), true);
    std::vector<int> order;
    const std::vector<int> cells = Shuffled(Count());
    for (const Part part : parts)
        for (const int key : Shuffled(palaceNum))
            if (!hasCompany)
                order.push_back(*std::ranges::find_if(cells, [&](int cell) { return part(*this, cell) == key; }));
    order.insert(order.end(), cells.begin(), cells.end());

    int gaps = Count() - round.knownCount;
    while (gaps > 0 && !order.empty()) {
        const auto next = hasCompany ? std::ranges::max_element(order, {}, [this](int cell) { return Company(cell); })
                                     : order.begin();
        const int cell = *next;
        order.erase(next);
        if (!isInnate[cell])
            continue;
        inputNum[cell] = 0;
        const int steps = Steps();
        if (steps == 0 || (round.steps == 1 && steps > 1)) {
            inputNum[cell] = answerNum[cell];
            continue;
        }
        isInnate[cell] = false;
        --gaps;
    }
}

// How often one must look over the board, when each time all gaps are filled that only one numeral fits into; 0: some
// are left. So there is a single solution, too.
int Game7Controller::Steps() const
{
    std::vector<int> numerals = inputNum;
    for (int steps = 0;; ++steps) {
        const std::vector<int> before = numerals;
        for (int cell = 0; cell < Count(); ++cell) {
            int fitting = 0;
            for (int numeral = 1; before[cell] == 0 && numeral <= palaceNum; ++numeral)
                fitting += Fits(before, cell, numeral);
            if (fitting == 1)
                numerals[cell] = answerNum[cell];
        }
        if (numerals == before)
            return std::ranges::count(numerals, 0) == 0 ? steps : 0;
    }
}
