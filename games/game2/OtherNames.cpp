#include "for-modules/OtherNames.h"
#include "games/game2/Game2Node.h"

OTHER_NAMES(Game2Node) = {
    { "Game2Node.Check", // whether the one in the centre lives on the left, or on the right
        [](Ref<Game2Node> game, bool isLeft) { return (game->controller.Home() == Game2Side::Left) == isLeft; } },
    { "Game2Node.GetCurrentRoundAllItem", // who lives in both houses
        [](Ref<Game2Node> game) {
            std::vector<int> all = game->controller.LivingIn(Game2Side::Left);
            const std::vector<int>& right = game->controller.LivingIn(Game2Side::Right);
            all.insert(all.end(), right.begin(), right.end());
            return all;
        } },
};
