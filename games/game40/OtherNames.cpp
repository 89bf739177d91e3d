#include "for-modules/OtherNames.h"
#include "games/game40/Game40Node.h"
#include "games/game40/Game40Panel.h"

OTHER_NAMES(Game40Node) = {
    { "Game40Node.CoverUp", [](Ref<Game40Node> game) { game->isOpened = true; } }, // The album opens.
};
OTHER_NAMES(Game40Panel) = {
    { "Game40Panel.PlaySound", [](Ref<Game40Panel> panel) { panel->PlayWord(); } },
};
