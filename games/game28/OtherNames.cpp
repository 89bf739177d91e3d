#include "for-modules/OtherNames.h"
#include "games/game28/Game28FerrisWheel.h"

static const HotModule::Word names[] = {
    { "Game28Item.SetObverse", [](Ref<Game28Item> card) { card->Show(true); } },
    { "Game28Item.SetReverse", [](Ref<Game28Item> card) { card->Show(false); } },
};
OTHER_NAMES(Game28FerrisWheel) = {
    { "Game28FerrisWheel.OnDrop", // The picture in the middle is let go over this cabin.
        [](Ref<Game28FerrisWheel> wheel, int card) {
            const Vec2 there = wheel->OtherItems.at(size_t(card))->object->WorldAt().Flat();
            wheel->OnDragEnd({ .finger = wheel->finger, .at = there });
        } },
};
