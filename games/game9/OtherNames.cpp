#include "for-modules/OtherNames.h"
#include "games/game9/Game9Node.h"

OTHER_NAMES(Game9Node) = {
    { "Game9Node.SetHints", [](Ref<Game9Node> game) { game->hint->Show(game->lane->controller.Wanted()); } },
    { "Game9Node.SetOpeningHints",
        [](Ref<Game9Node> game) { game->openingHint->Show(game->lane->controller.Wanted()); } },
};
