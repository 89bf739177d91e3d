#include "for-modules/OtherNames.h"
#include "games/framework/SingleGameRootNode.h"
#include "games/game30/Game30Node.h"

OTHER_NAMES(Game30MapManager) = {
    { "Game30MapManager.CheckResult", "OnStar" },
    { "Game30MapManager.SetNextStarItem", // The star whose turn it is counts as eaten. The last one ends the round.
        [](Ref<Game30MapManager> sea) {
            if (sea->Controller.index + 1 < std::ssize(sea->Controller.stars))
                sea->Controller.Eat(sea->Controller.index);
        } },
    { "Game30MapManager.PlayStartAnim", // The submarine comes; then the sea is live.
        [](Ref<Game30MapManager> sea) { sea->Arrive().Then(&*sea, [sea] { sea->isPlaying = true; }); }, "Arrive" },
};
OTHER_NAMES(Game30Node) = {
    { "Game30Node.PlayEnterAnim",
        [](Ref<Game30Node> game, Then then) {
            game->PlaySceneAnimation(true, false, then);
            if (game->gameRoot->curGameState == SingleGameStatu::GamePlaying && !game->arriving.IsRunning())
                game->RoundStart(); // Otherwise the framework does it.
        } },
};
