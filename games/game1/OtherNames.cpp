#include "for-modules/OtherNames.h"
#include "games/game1/Game1Node.h"

OTHER_NAMES(Game1Node) = {
    { "Game1Node.InitObjects", [](Ref<Game1Node> game) { game->BuildBoard(); } }, // another board
};
