#include "for-modules/OtherNames.h"
#include "games/game10/Game10Node.h"

OTHER_NAMES(Game10Board) = {
    { "Game10Board.NearestItemContainerTransform", // none: It is out of reach.
        [](Ref<Game10Board> board, Vec2 canvas) -> Ref<Object> {
            const int place = board->NearestPlace(canvas);
            return place == Game10Board::none ? nullptr : board->places.at(size_t(place));
        } },
    { "Game10Board.GetIndexes", // the shelf of a place, and where it is there
        [](Ref<Game10Board> board, Ref<Object> place) {
            const int index = int(std::ranges::find(board->places, place) - board->places.begin());
            return std::pair(index / Game10Controller::columns, index % Game10Controller::columns);
        } },
    { "Game10Board.DropIncorrectToSelectionArea",
        [](Ref<Game10Board> board, int item) { board->ThrowItemBack(item); } },
};
OTHER_NAMES(Game10Node) = {
    { "Game10Node.OnRememberingFinish", [](Ref<Game10Node> game) { game->rememberingFinish = true; } },
};
