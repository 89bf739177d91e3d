#include "for-modules/OtherNames.h"
#include "games/game12/Game12Node.h"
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

static Ref<Game12Node> NodeOf(Ref<Game12MapManager> beach) { return beach->object->FindAbove<Game12Node>(); }

OTHER_NAMES(Game12Node) = {
    { "Game12MapManager.FirstRefresh", [](Ref<Game12MapManager> beach) { NodeOf(beach)->RoundStart(); } },
    { "Game12MapManager.PlayWaveCa", // takes all along; then comes what the module wants, or the next animals
        [](Ref<Game12MapManager> beach, std::optional<std::function<void()>> then) {
            then ? beach->PlayWaveCa(*then) : NodeOf(beach)->Refresh();
        } },
};
OTHER_NAMES(Game12Item) = {
    { "Game12Item.Show", // or hides it; without a picture it is the animal that was there
        [](Ref<Game12Item> place, bool isShown, std::optional<Sprite> animal) {
            if (isShown)
                place->Show(animal ? *animal : place->icon->GetSprite(), place->isClick);
            else
                place->Hide();
        } },
};
