/*
 * Lets a module set a piece to taken or not: it turns this into a tap, and sends none if the piece
 * is already so.
 */
#include "for-modules/OtherNames.h"
#include "games/game25/Game25Shop.h"

OTHER_NAMES(Game25Money) = {
    { "Game25Money.Select", // as a finger takes it, or gives it back
        [](Ref<Game25Money> money, bool isSelected) {
            const Ref<Game25Shop> shop = money->object->FindAbove<Game25Shop>();
            const auto piece = std::ranges::find(shop->moneys, money);
            if (money->selected != isSelected && piece != shop->moneys.end())
                shop->onTapped(int(piece - shop->moneys.begin()));
        } },
};
