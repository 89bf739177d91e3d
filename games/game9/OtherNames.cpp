#include "for-modules/OtherNames.h"
#include "games/game9/Game9Node.h"

OTHER_NAMES(Game9Node) = {
    { "Game9Node.SetHints", [](Ref<Game9Node> game) { game->hint->Show(game->lane->controller.Wanted()); } },
    { "Game9Node.SetOpeningHints",
        [](Ref<Game9Node> game) { game->openingHint->Show(game->lane->controller.Wanted()); } },
    { "Game9Card.OnClick", // in the game, and in its tutorial
        [](Ref<Game9Card> card) { card->object->FindAbove<Game9Lane>()->onDown(card); } },
};
