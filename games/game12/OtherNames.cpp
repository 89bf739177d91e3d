#include "for-modules/OtherNames.h"
#include "games/game12/Game12Teaching.h"

static void Tap(Ref<Game12Step> step, Ref<Game12Item> animal)
{
    const Ref<Game12MapManager> beach = step->teaching->Find<Game12Teaching>()->map;
    beach->onClick(int(std::ranges::find(beach->items, animal) - beach->items.begin()));
}

static const HotModule::Word names[] = {
    { "Game12MapManager.Clear", [](Ref<Game12MapManager> beach) { beach->Show({}); } },
    // An animal of the tutorial is tapped, which is right or wrong.
    { "Game12Step.ItemClick", Tap },
    { "Game12Step.RightClick", Tap },
    { "Game12Step.WrongClick", Tap },
};
