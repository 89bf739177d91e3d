#include "for-modules/OtherNames.h"
#include "for-modules/BoardCells.h"
#include "games/game35/Game35Node.h"

OTHER_NAMES(Game35Board) = {
    // Only where a character lies
    BOARD_NAMES(Game35Board,
        (BoardCells { game->columns > 0 ? int(game->floor.size()) / game->columns : 0, game->columns,
            [&](int cell) { return game->rules.WordAt(game->CellOf(cell)) >= 0; } })),
    { "Game35Board.OnItemDown", "OnDown" },
    { "Game35Board.OnItemEnter", "OnEnter" },
    { "Game35Board.OnItemUp", "OnUp" },
    { "Game35Board.TryHighlight", "Hint" },
};
OTHER_NAMES(Game35Node) = {
    { "Game35Node.OnBackClick", "EndAnalyses" },
};
