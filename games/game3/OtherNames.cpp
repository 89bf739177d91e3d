#include "for-modules/OtherNames.h"
#include "games/game3/Game3Node.h"

OTHER_NAMES(Game3Node) = {
    { "Game3Node.StartTryMakeNewItem", // One after the other they come up.
        [](Ref<Game3Node> game) {
            game->Stop(game->_routine);
            game->_routine = game->Start(game->TryMakeNewItem());
        } },
    { "Game3Node.MakeNewItem", // Somebody comes up somewhere, if there may be one more,
        [](Ref<Game3Node> game) {
            if (const int pad = game->controller.TryMakeNewItem(); pad != Game3Controller::none)
                game->MakeNewItem(pad);
        } },
    { "Game3Node.MakeNewItemOfType", // or who wants so many taps, if a pad is free.
        [](Ref<Game3Node> game, Game3ItemType type) {
            if (const int pad = game->controller.TryMakeNewItem(type); pad != Game3Controller::none)
                game->MakeNewItem(pad);
        } },
    { "Game3Node.StopTryMakeNewItem", [](Ref<Game3Node> game) { game->Stop(game->_routine); } },
};
