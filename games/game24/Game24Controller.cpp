/*
 * Deals pictures to random cells, picks which of them are lost, and strikes each lost one off when
 * it is found.
 */
#include "games/game24/Game24Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include <algorithm>
#include <numeric>

Game24Round Game24Round::Possible(int cells) const
{
    Game24Round possible = *this;
    // On 6 cells, 20 pictures become 6, and 8 lost ones become 6 as well.
    possible.ItemCount = std::clamp(ItemCount, 1, std::min(cells, pictures));
    possible.HiddenItemCount = std::clamp(HiddenItemCount, 1, possible.ItemCount);
    return possible;
}

void Game24Controller::RandomValues(const Game24Round& round, int cells)
{
    HOTFIX(round, cells);
    if (cells < round.ItemCount)
        throw std::out_of_range("the board is too small");
    std::vector<int> places(size_t(cells), 0);
    std::iota(places.begin(), places.end(), 0);
    std::ranges::shuffle(places, Random());
    Grid.assign(size_t(cells), none);
    // The first shuffled places get the pictures, and the lost ones are taken from the same
    // beginning, so no empty cell is ever hidden.
    for (int picture = 0; picture < round.ItemCount; ++picture)
        Grid[places[picture]] = picture;
    // Only a picture can be lost.
    hidden.assign(places.begin(), places.begin() + std::max(std::min(round.HiddenItemCount, round.ItemCount), 0));
}

bool Game24Controller::Find(int cell)
{
    HOTFIX(cell);
    // A cell is found only once; asking again gives false.
    return std::erase(hidden, cell) > 0;
}
