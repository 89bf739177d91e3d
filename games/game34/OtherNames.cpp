/*
 * Maps other names to taps on two of the game's buttons, sent through onClick so that the handlers
 * run as for a finger.
 */
#include "for-modules/OtherNames.h"
#include "games/game34/Game34Node.h"
#include "widgets/UiEventListener.h"

static void Tap(Ref<Object> button) { UiEventListener::Get(button)->onClick(button); }

OTHER_NAMES(Game34Node) = {
    { "Game34Node.OnPlayAudioButtonClick", // The poem is heard once more.
        [](Ref<Game34Node> game) { Tap(game->learningPanelPlayAudioButton); } },
    { "Game34Node.OnStartGameButtonClick", [](Ref<Game34Node> game) { Tap(game->learningPanelStartGameButton); } },
};
