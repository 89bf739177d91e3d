/*
 * Lets the board and the game of the shopping list be called under other names. An entry names
 * either a method or a lambda, which adapts the arguments or first tests whether the call may go
 * through.
 */
#include "for-modules/OtherNames.h"
#include "games/game38/Game38Node.h"

OTHER_NAMES(Game38Board) = {
    { "Game38Board.SetResultItem", "Pick" },
    { "Game38Board.ItemClick", // a tap on a shelf
        [](Ref<Game38Board> board, int good) {
            if (board->isInput && board->isShelfOpen)
                board->Pick(good);
        } },
    { "Game38Board.SelectResultItem", // a place in the basket
        [](Ref<Game38Board> board, int place) {
            board->selected = place;
            board->Refresh();
        } },
    { "Game38Board.SerResultItemValue", // one more there, or one less
        [](Ref<Game38Board> board, int place, bool isMore) { board->OnCount(place, isMore ? 1 : -1); } },
    { "Game38Board.AddGoodNum", [](Ref<Game38Board> board, int place) { board->OnCount(place, 1); } },
    { "Game38Board.RemoveGoodNum", [](Ref<Game38Board> board, int place) { board->OnCount(place, -1); } },
};
OTHER_NAMES(Game38Node) = {
    { "Game38Node.StartGamePlaySound", // The list is heard once more.
        [](Ref<Game38Node> game) {
            // The old reading is stopped before a new one starts, and the new handle is kept, so
            // that the game can stop this one too.
            game->Stop(game->saying);
            game->saying = game->Start(game->SayList());
        } },
    { "Game38Node.PlayEnterAnim", [](Ref<Game38Node> game, Then then) { game->Start(game->Appear(std::move(then))); } },
    { "Game38Node.CheckResult",
        [](Ref<Game38Node> game) {
            // An empty basket has no wrong line, so Game38Node::Check would take it for a right
            // one.
            if (!game->rules.IsEmpty())
                game->Start(game->Check());
        } },
};
