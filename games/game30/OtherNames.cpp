#include "for-modules/OtherNames.h"
#include "games/game30/Game30MapManager.h"

OTHER_NAMES(Game30MapManager) = {
    { "Game30MapManager.CheckResult", [](Ref<Game30MapManager> sea, int star) { sea->OnStar(star); } },
    { "Game30MapManager.CheckWrong", [](Ref<Game30MapManager> sea, Ref<Object> fish) { sea->OnBomb(fish); } },
    { "Game30MapManager.PlayStartAnim", [](Ref<Game30MapManager> sea) { sea->Arrive(); } },
};
