/*
 * Keeps the state of one shopping round. Draw or Set fills goods, list and wanted and then empties
 * the basket; Put and Change work on basket and counts, which run in parallel, place by place.
 * List, Missing and Check are computed anew from these at each call. The numbers in list and
 * basket are indexes into goods and wanted, not numbers of kinds.
 */
#include "games/game38/Game38Controller.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

void Game38Controller::Draw(const Game38Round& round, int kinds)
{
    HOTFIX(round, kinds);
    if (kinds < 1)
        throw std::out_of_range("there is nothing to buy");
    // Each limit builds on the one before. With 36 kinds, 3 shelves of 5, 8 lines and 70 pieces,
    // shown is 15, lines is cut to 6 and pieces to 60.
    const int shown = std::clamp(round.groupCount * round.groupNum, 1, kinds);
    const int lines = std::clamp(round.goodsCount, 1, std::min(shown, mostKinds));
    const int pieces = std::clamp(round.allGoods, lines, lines * most);
    if (shown != round.groupCount * round.groupNum || lines != round.goodsCount || pieces != round.allGoods)
        WriteLog(LogKind::Error, "game 38 can't make the list of round " + std::to_string(round.roundId));

    goods.resize(size_t(kinds));
    std::iota(goods.begin(), goods.end(), 0);
    std::ranges::shuffle(goods, Random());
    goods.resize(size_t(shown));
    list.resize(size_t(shown));
    std::iota(list.begin(), list.end(), 0);
    std::ranges::shuffle(list, Random());
    list.resize(size_t(lines));

    wanted.assign(size_t(shown), 0);
    for (const int good : list)
        wanted[good] = 1;
    constexpr int usual = 5;
    // Rounded up, so that limit times lines is never less than pieces and the loop always has a
    // line with room left: 20 pieces on 3 lines give 7.
    const int limit = std::max(usual, (pieces + lines - 1) / lines);
    for (int left = pieces - lines; left > 0;)
        if (int& count = wanted[list[Random::Below(lines)]]; count < limit) {
            ++count;
            --left;
        }
    Empty();
}

void Game38Controller::Set(std::vector<int> shelves, int good, int count)
{
    HOTFIX(shelves, good, count);
    goods = std::move(shelves);
    list = { good };
    wanted.assign(goods.size(), 0);
    wanted[good] = count;
    Empty();
}

void Game38Controller::Empty()
{
    HOTFIX();
    basket.assign(size_t(Places()), none);
    counts.assign(basket.size(), 0);
}

int Game38Controller::Places() const
{
    HOTFIX();
    // Empty sizes the basket by this, so list must be filled before. One line gives 2 places,
    // three or more give 6.
    return 2 * std::clamp(int(list.size()), 1, mostKinds / 2);
}

// ---- The basket ----

int Game38Controller::Put(int good)
{
    HOTFIX(good);
    // A good that already lies there grows at its own place, even in a full basket. So no good
    // takes up two places.
    auto place = std::ranges::find(basket, good);
    if (place == basket.end())
        place = std::ranges::find(basket, none);
    if (place == basket.end())
        return none;
    *place = good;
    const int number = int(place - basket.begin());
    ++counts[number];
    return number;
}

void Game38Controller::Change(int place, int by)
{
    HOTFIX(place, by);
    int& count = counts.at(place);
    count = std::max(count + by, 0);
    if (!count)
        basket[place] = none;
}

std::vector<Game38Controller::Line> Game38Controller::List() const
{
    HOTFIX();
    std::vector<Line> lines;
    for (const int good : list)
        lines.push_back({ good, wanted[good], true });
    return lines;
}

std::vector<Game38Controller::Line> Game38Controller::Missing() const
{
    HOTFIX();
    std::vector<Line> lines = List();
    // A good of which too few were bought is not missing; Check reports it as wrong.
    std::erase_if(lines, [this](const Line& line) { return std::ranges::find(basket, line.good) != basket.end(); });
    return lines;
}

// What is missing makes nothing wrong: who keeps only a part in mind brings that.
std::vector<Game38Controller::Line> Game38Controller::Check() const
{
    HOTFIX();
    std::vector<Line> lines;
    // A good that is not on the list has 0 in wanted, so it can't come out as right here.
    for (size_t i = 0; i < basket.size(); ++i)
        if (counts[i] > 0)
            lines.push_back({ basket[i], counts[i], wanted[basket[i]] == counts[i] });
    return lines;
}
