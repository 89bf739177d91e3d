#include "for-modules/OtherNames.h"
#include "for-modules/BoardCells.h"
#include "games/game8/Game8Node.h"

OTHER_NAMES(Game8Node) = {
    BOARD_NAMES(Game8Node, (BoardCells { game->Controller.RowCount, game->Controller.ColumnCount })),
    { "Game8Node.EraseColor", // its whole pipe
        [](Ref<Game8Node> game, int color) {
            game->Controller.Lines.at(size_t(color)).clear();
            game->stage->Show(game->Controller);
        } },
    { "Game8Node.OnVoiceButtonClick", [](Ref<Game8Node> game) { game->SaySentence(); } },
};
