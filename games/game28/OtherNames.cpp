#include "for-modules/OtherNames.h"
#include "games/game28/Game28Item.h"

static const HotModule::Word names[] = {
    { "Game28Item.SetObverse", [](Ref<Game28Item> card) { card->Show(true); } },
    { "Game28Item.SetReverse", [](Ref<Game28Item> card) { card->Show(false); } },
};
