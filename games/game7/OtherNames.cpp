#include "for-modules/OtherNames.h"
#include "games/game7/Game7Teaching.h"

OTHER_NAMES(Game7GamePnl) = {
    { "Game7GamePnl.GetGroupIndex", // the colour of a cell
        [](Ref<Game7GamePnl> board, int cell) { return board->Controller.groupIndex.at(size_t(cell)); } },
    { "Game7GamePnl.InputNumWithRefresh", // 0 takes away what is there.
        [](Ref<Game7GamePnl> board, int cell, int numeral) {
            numeral ? board->Enter(cell, numeral) : board->Remove(cell);
        } },
    { "Game7Step.OnClieckEnd", [](Ref<Game7Step> step) { step->OnClickEnd(step->trigger); } },
    { "Game7Step.ExitCaEnd", [](Ref<Game7Step> step) { step->Next(); } },
};
