/*
 * Deals pictures to the cards of a wheel and keeps count of right and wrong drops. Deal must come
 * first; each successful Drop then moves on to the next picture.
 */
#include "games/game28/Game28Controller.h"
#include "stage/HotFix.h"
#include "stage/Log.h"
#include "utils/Linq.h"
#include <numeric>

void Game28Controller::Deal(const Game28Round& round, int textures)
{
    HOTFIX(round, textures);
    // At least one, and no more than there are cards or textures: 7 wanted with 8 cards and 6
    // textures become 6.
    const int riders = std::clamp(round.patternedItemCount, 1, std::min(round.itemCount, textures));
    if (riders != round.patternedItemCount)
        WriteLog(LogKind::Error, "game 28: PatternedItemCount does not fit its wheel");
    std::vector<int> all(size_t(textures), 0);
    std::iota(all.begin(), all.end(), 0);
    pictures = Linq::TakeRandom(all, riders);
    current = 0;
    cards.assign(size_t(round.itemCount), {});
    for (int i = 0; i < riders; ++i)
        cards[i].textureIndex = pictures[i];
    cards = Linq::Shuffle(cards);
}

bool Game28Controller::Drop(int card)
{
    HOTFIX(card);
    Card& on = cards.at(card);
    if (on.IsDropped() || Current() == none)
        return false;
    // Judged before this drop is entered: if 2 mistakes are allowed, the third still counts, and
    // after it no drop does, right or wrong.
    on.isCounted = allowed < 0 || WrongCount() <= allowed;
    on.dropped = Current();
    ++current;
    return true;
}

int Game28Controller::RightCount() const
{
    HOTFIX();
    return int(std::ranges::count_if(cards, [](const Card& card) { return card.IsRight() && card.isCounted; }));
}

int Game28Controller::WrongCount() const
{
    HOTFIX();
    return int(std::ranges::count_if(
        cards, [](const Card& card) { return card.IsDropped() && !card.IsRight() && card.isCounted; }));
}
