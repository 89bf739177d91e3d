#include "for-modules/OtherNames.h"
#include "games/game20/Game20Board.h"

OTHER_NAMES(Game20Board) = {
    { "Game20Board.NearestRod", // to a place on the canvas
        [](Ref<Game20Board> board, Vec2 canvas) {
            return board->rods.at(size_t(board->NearestRod(board->ringContainer->ToOwn(canvas).x)));
        } },
    { "Game20Board.OnDragStart", "OnDown" }, // The finger that is down there carries the highest ring.
    { "Game20Board.OnDragEnd", "OnUp" },
};
