#include "for-modules/OtherNames.h"
#include "games/game4/Game4Sea.h"
#include "widgets/CommonAnimationNew.h"

OTHER_NAMES(Game4Sea) = {
    { "Game4Sea.TryStartFeedFish", // as a tap on it
        [](Ref<Game4Sea> sea, Ref<Game4Fish> fish) {
            const auto fed = std::ranges::find(sea->fishes, fish);
            if (!sea->isOpen || sea->Controller.Pellets() == 0 || fed == sea->fishes.end())
                return;
            if (sea->isFeedable)
                sea->Shoot(int(fed - sea->fishes.begin()));
            else
                sea->unfeedableCA->PlayAll();
        } },
    { "Game4Sea.RandomLocalPosition", [](Ref<Game4Sea> sea) { return Game4Controller::FarFrom({}, sea->water); } },
    { "Game4Sea.Unfeedable", [](Ref<Game4Sea> sea) { sea->unfeedableCA->PlayAll(); } }, // The shell is not ready yet.
    { "Game4Fish.Correct", [](Ref<Game4Fish> fish) { fish->Eat(); } },
    { "Game4Fish.Incorrect", [](Ref<Game4Fish> fish) { fish->Refuse(); } },
};
