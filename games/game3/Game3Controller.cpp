/*
 * Keeps what happens on the pads: who is out, of which type, and how often it was tapped.
 * TryMakeNewItem fills a free pad, OnClick judges taps until one is right or wrong, and OnTimeOver
 * frees the pad. Between the last two an animal is still out but takes no more taps, so its pad
 * can't be given away while it leaves. No time is measured here: the caller waits for StayTime and
 * then reports OnTimeOver.
 */
#include "games/game3/Game3Controller.h"
#include "content/Table.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "utils/Linq.h"
#include <algorithm>

static void CheckRound(const Game3Round& round, const TableCheck&)
{
    WantBetween("rowCount", round.rowCount, 1, 10); // Smaller leaves would be too small for a finger.
    WantBetween("columnCount", round.columnCount, 1, 8);
    WantBetween("maxItemCountAllowed", round.maxItemCountAllowed, 1, 80);
    WantBetween("refreshInterval", round.refreshInterval, 0.1, 10);
    // Below 1, so that not all who come up are sleepers and there is something to tap.
    WantBetween("nonClickRatio", round.nonClickRatio, 0, 0.9);
    WantBetween("doubleClickRatioInClickable", round.doubleClickRatioInClickable, 0, 1);
    // A ratio has no meaning without stayTime, so the product is checked: 3 * 3 gives 9 seconds,
    // while 0.1 * 3 is refused as too short.
    for (const float ratio : { round.singleClickRatio, round.doubleClickRatio, round.unclickableRatio })
        WantBetween("stayTime times a ratio", round.stayTime * ratio, 0.5, 3600);
}
static const Table rounds { "Game3_*PassConfig", ColumnsOf<Game3Round>(), CheckEach<Game3Round, CheckRound> };

void Game3Controller::NewRound(const Game3Round& next)
{
    HOTFIX(next);
    round = next;
    // Assigning also resets the pads when their number stays the same.
    items.assign(size_t(round.rowCount * round.columnCount), {});
}

int Game3Controller::TryMakeNewItem(std::optional<Game3ItemType> wanted)
{
    HOTFIX(wanted);
    std::vector<int> free;
    for (int pad = 0; pad < std::ssize(items); ++pad)
        if (!items[pad].isOut)
            free.push_back(pad);
    // Animals already tapped count too, until they are gone. With 24 pads, 20 of them free and 4
    // allowed, nobody else comes up.
    const bool isFull = std::ssize(items) - std::ssize(free) >= round.maxItemCountAllowed;
    if (free.empty() || (isFull && !wanted)) // Who is asked for comes in any case.
        return none;
    const int pad = Linq::Random(free);
    // The second chance is taken among the rest alone: 0.5 and 0.5 make one half NonClick, a
    // quarter DoubleClick and a quarter SingleClick.
    const Game3ItemType type = wanted                       ? *wanted
        : Random::Chance(round.nonClickRatio)               ? Game3ItemType::NonClick
        : Random::Chance(round.doubleClickRatioInClickable) ? Game3ItemType::DoubleClick
                                                            : Game3ItemType::SingleClick;
    items[pad] = { .type = type, .isOut = true, .isClickable = true };
    return pad;
}

Game3Controller::Tap Game3Controller::OnClick(int pad)
{
    HOTFIX(pad);
    Item& item = items.at(pad);
    if (!item.isClickable)
        return Tap::Ignored;
    // The value of the type is the number of taps. DoubleClick is 2, so its first tap gives 1 < 2
    // and the second is right. NonClick is 0, so its very first tap gets past this and is wrong.
    if (++item.clickTimes < int(item.type))
        return Tap::First;
    item.isClickable = false;
    return item.type == Game3ItemType::NonClick ? Tap::Wrong : Tap::Right;
}

void Game3Controller::OnTimeOver(int pad)
{
    HOTFIX(pad);
    items.at(pad) = {};
}

float Game3Controller::StayTime(int pad) const
{
    HOTFIX(pad);
    // The order has to follow Game3ItemType, whose value is the index.
    const float ratios[] = { round.unclickableRatio, round.singleClickRatio, round.doubleClickRatio };
    return round.stayTime * ratios[int(TypeOf(pad))];
}

int Game3Controller::Wants(int pad) const
{
    HOTFIX(pad);
    const Item& item = items.at(pad);
    if (!item.isClickable)
        return 0;
    // A DoubleClick tapped once still wants 2 - 1 = 1.
    return item.type == Game3ItemType::NonClick ? -1 : int(item.type) - item.clickTimes;
}
