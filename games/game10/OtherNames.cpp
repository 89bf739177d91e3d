#include "for-modules/OtherNames.h"
#include "games/game10/Game10Node.h"
#include "games/game10/Game10Teaching.h"
#include "utils/Linq.h"

static Ref<Game10Board> BoardOf(Ref<Game10Step3> step) { return step->teaching->Find<Game10Teaching>()->board; }

OTHER_NAMES(Game10Board) = {
    { "Game10Board.NearestItemContainerTransform", // the nearest place, however far it is
        [](Ref<Game10Board> board, Vec2 canvas) {
            Want(!board->places.empty(), "there are no shelves");
            return *std::ranges::min_element(board->places, {},
                [canvas](const Ref<Object>& place) { return (place->WorldAt().Flat() - canvas).Length(); });
        } },
    { "Game10Board.GetIndexes", // the shelf of a place, and where it is there; −1 and −1 of what is none
        [](Ref<Game10Board> board, Ref<Object> place) {
            const int index = Linq::IndexOf(board->places, place);
            return index < 0 ? std::pair(-1, -1)
                             : std::pair(index / Game10Controller::columns, index % Game10Controller::columns);
        } },
    // The same by the place or thing itself
    { "Game10Board.OnGridDown",
        [](Ref<Game10Board> board, Ref<Object> place) { board->OnGridDown(Linq::IndexOf(board->places, place)); } },
    { "Game10Board.ThrowItemBack",
        [](Ref<Game10Board> board, Ref<Game10Item> item) { board->ThrowItemBack(Linq::IndexOf(board->items, item)); } },
    { "Game10Board.DropIncorrectToSelectionArea", "ThrowItemBack" },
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
    { "Game10Node.GenerateItems", [](Ref<Game10Node> game) { game->LoadRoundScene(); },
        "LoadRoundScene" }, // other ones for this round
};
