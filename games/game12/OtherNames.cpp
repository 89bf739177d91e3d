#include "for-modules/OtherNames.h"
#include "games/game12/Game12MapManager.h"

static const HotModule::Word names[] = {
    { "Game12MapManager.Clear", [](Ref<Game12MapManager> beach) { beach->Show({}); } },
};
