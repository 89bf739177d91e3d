#include "for-modules/OtherNames.h"
#include "games/game7/Game7GamePnl.h"

static const HotModule::Word names[] = {
    { "Game7GamePnl.GetGroupIndex", // the colour of a cell
        [](Ref<Game7GamePnl> board, int cell) { return board->Controller.groupIndex.at(size_t(cell)); } },
};
