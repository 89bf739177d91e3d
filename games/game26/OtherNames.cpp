/*
 * Lets modules ask the board for the cell nearest to a point, and end a drag along either axis.
 * Both drag names do the same: they hand the board's own finger to OnDragEnd.
 */
#include "for-modules/OtherNames.h"
#include "games/game26/Game26Board.h"
#include "stage/Touch.h"

OTHER_NAMES(Game26Board) = {
    { "Game26Board.ClosestMapTile", // to a place on the canvas
        [](Ref<Game26Board> board, Vec2 canvas) {
            const std::vector<Ref<Object>> tiles = board->mapTileContainer->object->Children();
            const auto closest = std::ranges::min_element(
                tiles, {}, [&](const Ref<Object>& tile) { return (tile->WorldAt().Flat() - canvas).Length(); });
            // The tiles are taken to lie row by row: with 6 columns, tile 14 is row 2, column 2.
            // The max keeps a board without columns from dividing by zero.
            const int place = int(closest - tiles.begin()), columns = std::max(board->rules.ColumnCount, 1);
            return Game26Controller::Cell { place / columns, place % columns };
        } },
    // The finger lets go.
    { "Game26Board.OnLeftRightDragEnd",
        [](Ref<Game26Board> board, int chess) { board->OnDragEnd(chess, { .finger = board->finger }); } },
    { "Game26Board.OnUpDownDragEnd",
        [](Ref<Game26Board> board, int chess) { board->OnDragEnd(chess, { .finger = board->finger }); } },
};
