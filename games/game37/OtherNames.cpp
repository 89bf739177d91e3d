#include "for-modules/OtherNames.h"
#include "games/game37/Game37MapManager.h"

OTHER_NAMES(Game37MapManager) = {
    { "Game37Item.SetSelectStatu", // A way goes on from here.
        [](Ref<Game37Item> item) {
            const Ref<Game37MapManager> map = item->object->FindAbove<Game37MapManager>();
            const int cell = int(std::ranges::find(map->AllItems, item) - map->AllItems.begin());
            item->Light();
            std::erase(map->selectItems, cell);
            map->selectItems.push_back(cell);
        } },
    { "Game37Item.ClearSelectStatu", "Darken" },
    { "Game37MapManager.CheckResult", // The ball is at the house.
        [](Ref<Game37MapManager> map) {
            if (map->isPlaying)
                map->ComeHome();
        } },
};
