#include "for-modules/OtherNames.h"
#include "for-modules/BoardCells.h"
#include "games/game35/Game35Node.h"

OTHER_NAMES(Game35Board) = {
    // Only where a character lies
    BOARD_NAMES(Game35Board,
        (BoardCells { game->columns > 0 ? int(game->floor.size()) / game->columns : 0, game->columns,
            [&](int cell) { return game->rules.WordAt(game->CellOf(cell)) >= 0; } })),
    { "Game35Board.OnItemDown", [](Ref<Game35Board> board, int cell) { board->OnDown(cell); } },
    { "Game35Board.OnItemEnter", [](Ref<Game35Board> board, int cell) { board->OnEnter(cell); } },
    { "Game35Board.OnItemUp", [](Ref<Game35Board> board) { board->OnUp(); } },
    { "Game35Board.TryHighlight", [](Ref<Game35Board> board) { board->Hint(); } },
};
OTHER_NAMES(Game35Node) = {
    { "Game35Node.OnBackClick", [](Ref<Game35Node> game) { game->EndAnalyses(); } },
};
