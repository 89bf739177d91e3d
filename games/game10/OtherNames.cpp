#include "for-modules/OtherNames.h"
#include "games/game10/Game10Node.h"
#include "games/game10/Game10Teaching.h"

static Ref<Game10Board> BoardOf(Ref<Game10Step3> step) { return step->teaching->Find<Game10Teaching>()->board; }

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
    // In the tutorial the toys are tapped, and then the place where the chosen one belongs.
    { "Game10Step3.OnWoodenHorseClick", [](Ref<Game10Step3> step) { BoardOf(step)->OnClick(0); } },
    { "Game10Step3.OnTrainClick", [](Ref<Game10Step3> step) { BoardOf(step)->OnClick(1); } },
    { "Game10Step3.OnBorderHelperClick",
        [](Ref<Game10Step3> step) {
            const Ref<Game10Board> board = BoardOf(step);
            if (board->PreviousClickedItem != Game10Board::none)
                board->OnGridDown(board->Controller.items.at(size_t(board->PreviousClickedItem)).rightPlace);
        } },
};
OTHER_NAMES(Game10Node) = {
    { "Game10Node.OnRememberingFinish", [](Ref<Game10Node> game) { game->rememberingFinish = true; } },
};
