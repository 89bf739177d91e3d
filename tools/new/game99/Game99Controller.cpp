#include "games/game99/Game99Controller.h"
#include "stage/Random.h"

void Game99Controller::NewBoard(int tiles) { star = Random::Below(tiles); }
