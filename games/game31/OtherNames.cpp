#include "for-modules/OtherNames.h"
#include "games/game31/Game31Node.h"

OTHER_NAMES(Game31Node) = {
    { "Game31Node.SetupCardView", // with the back that all cards of this round have
        [](Ref<Game31Node> game, Ref<Game31Card> card, Game31CardModel model) {
            card->Setup(model, game->controller.group);
        } },
};
