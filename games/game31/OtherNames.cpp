#include "for-modules/OtherNames.h"
#include "games/game31/Game31Node.h"

namespace {
struct Game31View { // what a module says of a card; the rest is as on all cards of this round
    FIELDS(CardName, GroupName, NormalSoundName, SpecialSoundName, Color1, Color2, Color3)
    std::string CardName, GroupName, NormalSoundName, SpecialSoundName;
    Color Color1 = none, Color2 = none, Color3 = none;
    static constexpr Color none { 0, 0, 0, 0 };
};
}

OTHER_NAMES(Game31Node) = {
    { "Game31Node.SetupCardView", // It is hidden then.
        [](Ref<Game31Node> game, Ref<Game31Card> card, Game31View view) {
            const auto take = [](auto& to, const auto& from, const auto& none) {
                if (from != none)
                    to = from;
            };
            Game31Group group = game->controller.group;
            take(group.Name, view.GroupName, "");
            take(group.Color1, view.Color1, Game31View::none);
            take(group.Color2, view.Color2, Game31View::none);
            take(group.Color3, view.Color3, Game31View::none);
            card->Setup({ .CardName = view.CardName }, group);
            take(card->NormalSoundName, view.NormalSoundName, "");
            take(card->SpecialSoundName, view.SpecialSoundName, "");
            card->object->SetActive(false);
        } },
};
