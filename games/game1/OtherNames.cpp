#include "for-modules/OtherNames.h"
#include "games/game1/Game1Node.h"
#include "games/game1/Game1Teaching.h"

OTHER_NAMES(Game1Node) = {
    { "Game1Node.InitObjects", "BuildBoard" }, // another board
    { "Game1Node.GetSubRoundItemModels",       // the looks of a new one, as the round wants it
        [](Ref<Game1Node> game) { return game->controller.GetSubRoundItemModels(game->Round()); } },
    { "Game1Item.OnClick", [](Ref<Game1Item> tile) { tile->onTapped(tile); } },
};
OTHER_NAMES(Game1Step) = {
    { "Game1Step.ItemClick", [](Ref<Game1Step> step) { step->OnTapped(step->item); } }, // on the tile without a twin,
    { "Game1Step.WrongClick", "OnTapped" },                                             // and on others
};
