#include "for-modules/OtherNames.h"
#include "for-modules/BoardCells.h"
#include "games/game32/Game32Node.h"

OTHER_NAMES(Game32Node) = {
    BOARD_NAMES(Game32Node, (BoardCells { game->rules.rows, game->rules.columns })),
    // A finger on the letters
    { "Game32Node.OnItemDown",
        [](Ref<Game32Node> game, int cell) {
            if (!game->Interactable)
                return;
            game->rules.Begin(cell);
            game->board->Refresh();
        } },
    { "Game32Node.OnItemEnter",
        [](Ref<Game32Node> game, int cell) {
            if (!game->Interactable || game->rules.line.empty())
                return;
            game->rules.Enter(cell);
            game->board->Refresh();
        } },
    { "Game32Node.OnItemUp",
        [](Ref<Game32Node> game) {
            if (game->Interactable && !game->rules.line.empty())
                game->OnTraced();
        } },
    { "Game32Node.DrawLine", // from letter to letter
        [](Ref<Game32Node> game, std::vector<int> cells) {
            for (size_t i = 0; i < cells.size(); ++i)
                i == 0 ? game->rules.Begin(cells[i]) : game->rules.Enter(cells[i]);
            game->board->Refresh();
        } },
};
