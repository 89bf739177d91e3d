/*
 * Draws the tile that holds the star and tells whether a tile is it.
 */
#include "games/game99/Game99Controller.h"
#include "stage/HotFix.h"
#include "stage/Random.h"

void Game99Controller::NewBoard(int tiles)
{
    HOTFIX(tiles);
    star = Random::Below(tiles);
}

bool Game99Controller::IsRight(int tile) const
{
    HOTFIX(tile);
    return tile == star;
}
