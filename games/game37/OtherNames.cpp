#include "for-modules/OtherNames.h"
#include "games/game37/Game37MapManager.h"

OTHER_NAMES(Game37MapManager) = {
    { "Game37Item.SetSelectStatu", [](Ref<Game37Item> cell) { cell->Light(); } },
    { "Game37Item.ClearSelectStatu", [](Ref<Game37Item> cell) { cell->Darken(); } },
    { "Game37MapManager.CheckResult", // The ball is at the house.
        [](Ref<Game37MapManager> map) {
            if (map->isPlaying)
                map->ComeHome();
        } },
};
