#include "games/game13/Game13Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Script.h"
#include <algorithm>
#include <numeric>

std::vector<Game13Controller::Card> Game13Controller::Deal(int cards, int targets)
{
    HOTFIX_STATIC(cards, targets);
    std::vector<int> icons(friends);
    std::iota(icons.begin(), icons.end(), 0);
    std::ranges::shuffle(icons, Random());
    std::vector<Card> dealt;
    for (int i = 0; i < cards; ++i) // Who comes a second time begins with the first one that has no star.
        dealt.push_back({ icons[size_t(i < friends ? i : i + targets) % friends], i < targets });
    std::ranges::shuffle(dealt, Random());
    return dealt;
}

CALLS(Game13Controller::Deal)
