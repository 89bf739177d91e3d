#include "for-modules/OtherNames.h"
#include "games/game15/Game15Node.h"

OTHER_NAMES(Game15Node) = {
    { "Game15Node.HidderTargetMap", [](Ref<Game15Node> game) { game->ShowTargetMap(false); } },
    { "Game15Node.ShowAngerImg", [](Ref<Game15Node> game) { game->map->CurrentStartItem()->SetAngerImg(); } },
    { "Game15MapManager.MapExitAnim",
        [](Ref<Game15MapManager> map, std::function<void()> then) { map->Start(map->Leave(then)); } },
};
