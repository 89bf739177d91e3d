#include "games/game11/Game11Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>

void Game11Controller::Deal(int cards, int startingNumber, int eequidiffer)
{
    HOTFIX(cards, startingNumber, eequidiffer);
    const std::vector<int> before = std::move(numbers);
    *this = {};
    for (int i = 0; i < cards; ++i)
        numbers.push_back(startingNumber + i * eequidiffer);
    next = numbers.at(0);
    last = numbers.back();
    step = eequidiffer;
    do
        std::ranges::shuffle(numbers, Random());
    while (cards > 1 && step != 0 && numbers == before); // Four cards would often lie as they did in the last round.
}

bool Game11Controller::Tap(int card)
{
    HOTFIX(card);
    const int number = numbers.at(card);
    if (number != next)
        return false;
    isDone = number == last;
    next += step;
    ++right;
    return true;
}

int Game11Controller::Next() const
{
    HOTFIX();
    return isDone ? none : int(std::ranges::find(numbers, next) - numbers.begin());
}
