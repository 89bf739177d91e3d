#include "for-modules/OtherNames.h"
#include "games/game18/Game18Node.h"

OTHER_NAMES(Game18Node) = {
    { "Game18Node.AnswerEnumerator", // No more cakes: the first question comes.
        [](Ref<Game18Node> game) {
            game->Stop(game->observing);
            game->observationPanel->SetActive(false);
            game->asked = 0;
            game->AskNext();
        } },
};
