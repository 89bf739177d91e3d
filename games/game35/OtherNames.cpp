#include "for-modules/OtherNames.h"
#include "for-modules/BoardCells.h"
#include "games/game35/Game35Node.h"

OTHER_NAMES(Game35Board) = {
    // Only where a character lies
    BOARD_NAMES(Game35Board,
        (BoardCells { game->columns > 0 ? int(game->floor.size()) / game->columns : 0, game->columns,
            [&](int cell) { return game->rules.WordAt(game->CellOf(cell)) >= 0; } })),
    // A finger on the characters, while the board takes one
    { "Game35Board.OnItemDown",
        [](Ref<Game35Board> board, int cell) {
            if (board->finger->IsOpen())
                board->OnDown(cell);
        },
        "OnDown" },
    { "Game35Board.OnItemEnter",
        [](Ref<Game35Board> board, int cell) {
            if (board->finger->IsOpen())
                board->OnEnter(cell);
        },
        "OnEnter" },
    { "Game35Board.OnItemUp",
        [](Ref<Game35Board> board) {
            if (board->finger->IsOpen())
                board->OnUp();
        },
        "OnUp" },
    { "Game35Board.TryHighlight", "Hint" },
};
OTHER_NAMES(Game35Node) = {
    { "Game35Node.OnBackClick", // The explanations close.
        [](Ref<Game35Node> game) {
            if (game->learningPanel->IsActive())
                game->EndAnalyses();
        },
        "EndAnalyses" },
};
