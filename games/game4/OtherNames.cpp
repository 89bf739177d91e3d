#include "for-modules/OtherNames.h"
#include "games/framework/Answer.h"
#include "games/game4/Game4Teaching.h"
#include "utils/Linq.h"
#include "widgets/CommonAnimationNew.h"

using Shoal = std::vector<Ref<Game4Fish>>;
static int PlaceOf(const Shoal& shoal, Ref<Game4Fish> fish)
{
    const auto at = std::ranges::find(shoal, fish);
    if (at == shoal.end())
        throw std::invalid_argument("this fish swims elsewhere");
    return int(at - shoal.begin());
}

static Ref<Game4Sea> SeaOf(Ref<BaseTeachingStep> step) { return step->teaching->Find<Game4Teaching>()->sea; }

OTHER_NAMES(Game4Sea) = {
    // A fish is tapped: in the game, and in its tutorial.
    { "Game4Sea.TryStartFeedFish",
        [](Ref<Game4Sea> sea, Ref<Game4Fish> fish) { sea->Tap(PlaceOf(sea->fishes, fish)); } },
    { "Game4Step1.OnFish1Click",
        [](Ref<Game4Step1> step, Ref<Game4Fish> fish) { SeaOf(step)->Tap(PlaceOf(SeaOf(step)->fishes, fish)); } },
    { "Game4Step3.OnFishClick",
        [](Ref<Game4Step3> step, Ref<Game4Fish> fish) { SeaOf(step)->Tap(PlaceOf(SeaOf(step)->fishes, fish)); } },
    { "Game4Sea.StartFeedFish", // A pellet flies to it,
        [](Ref<Game4Sea> sea, Ref<Game4Fish> fish) { sea->Shoot(PlaceOf(sea->fishes, fish)); } },
    { "Game4Sea.EndFeedFish", // or is there. Where the fish has gone nothing happens.
        [](Ref<Game4Sea> sea, Ref<Game4Fish> fish) {
            const int place = Linq::IndexOf(sea->fishes, fish);
            if (fish && place >= 0 && place < std::ssize(sea->Controller.fishes))
                sea->Land(place);
        } },
    { "Game4Sea.RandomLocalPosition", [](Ref<Game4Sea> sea) { return Game4Controller::FarFrom({}, sea->water); } },
    { "Game4Sea.Unfeedable", [](Ref<Game4Sea> sea) { sea->unfeedableCA->PlayAll(); } }, // The shell is not ready yet.
};
OTHER_NAMES(Game4Fish) = {
    // What is to follow waits until the heart, or the cloud, has gone.
    { "Game4Fish.Correct",
        [](Ref<Game4Fish> fish, Then then) {
            fish->Eat();
            fish->object->FindAbove<Game4Sea>()->Bubble(fish);
            fish->correctCA->Find<CommonAnimationNew>()->lastEndAction.Set(fish.Get(), Tutorial::Once(then));
        } },
    { "Game4Fish.Incorrect",
        [](Ref<Game4Fish> fish, Then then) {
            fish->Refuse();
            ShowAnswer(Answer::Wrong, fish->object);
            fish->incorrectCA->Find<CommonAnimationNew>()->lastEndAction.Set(fish.Get(), Tutorial::Once(then));
        } },
};
