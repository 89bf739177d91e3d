#include "for-modules/OtherNames.h"
#include "games/game29/Game29Node.h"

OTHER_NAMES(Game29Node) = {
    { "Game29Node.Down", [](Ref<Game29Node> game, int cell) { game->Draw(cell, true); } },       // a finger touches it,
    { "Game29Node.EnterItem", [](Ref<Game29Node> game, int cell) { game->Draw(cell, false); } }, // or comes to it
    { "Game29Node.RemoveAfterTarget", [](Ref<Game29Node> game, int cell) { game->Draw(cell, true); } },
    { "Game29Node.CheckResult", [](Ref<Game29Node> game) { return game->game29DataModel.IsWon(); } },
};
