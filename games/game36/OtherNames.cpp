#include "for-modules/OtherNames.h"
#include "games/game36/Game36MapManager.h"

OTHER_NAMES(Game36MapManager) = {
    { "Game36MapManager.GetCurWorld", [](Ref<Game36MapManager> map) { return map->rules.allchars; } },
    { "Game36MapManager.WrongAnim", // The elephant gives a letter back.
        [](Ref<Game36MapManager> map, Ref<Game36Item> letter) { map->Start(map->Refuse(letter)); } },
};
