#include "for-modules/OtherNames.h"
#include "games/game11/Game11Node.h"
#include "games/game11/Game11Teaching.h"

static void Tap(Ref<Game11Step> step, Ref<Game11Item> card)
{
    const Ref<Game11MapManager> map = step->teaching->Find<Game11Teaching>()->map;
    map->onTapped(int(std::ranges::find(map->items, card) - map->items.begin()));
}

static const HotModule::Word names[] = {
    { "Game11Node.RefeshRightItem", [](Ref<Game11Node>, Ref<Game11Item> card) { card->SetRightEffect(); } },
    { "Game11MapManager.Refresh", // deals the numbers of the round anew
        [](Ref<Game11MapManager> map) { map->object->FindAbove<Game11Node>()->LoadRoundScene(); } },
    { "Game11Item.SetRightEffect",
        [](Ref<Game11Item> card, bool isShown) {
            if (isShown)
                card->SetRightEffect();
        } },
    // A card of the tutorial is tapped: whose turn it is, the last one, or another.
    { "Game11Step.ItemRightClick", Tap },
    { "Game11Step.Item4Click", Tap },
    { "Game11Step.Item1Click", Tap },
    { "Game11Step1.PlayMusicStop", "Execute" },
};
