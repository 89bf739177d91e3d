#include "for-modules/OtherNames.h"
#include "games/game19/Game19Node.h"

OTHER_NAMES(Game19Node) = {
    { "Game19Node.GameRoundEnd", // No train is left, and none comes.
        [](Ref<Game19Node> game) {
            game->GamePause();
            game->board->Clear();
        } },
    { "Game19Node.GenActorGroup", // a schedule of this round: how long each train waits in its gate
        [](Ref<Game19Node> game) { return game->Round().GenActorGroup(); } },
    { "Game19Node.ChangeResult", // judges a train that has got to this cell
        [](Ref<Game19Node> game, int cell, Ref<Game19Train> train) {
            train->actor.cell = cell;
            game->OnArrive(train);
        } },
    { "Game19Board.GetUseTargetGrid",
        [](Ref<Game19Board> board) { return board->controller.GetUse(Game19Type::TARGET); } },
    { "Game19Board.GetUseStartGrid",
        [](Ref<Game19Board> board) { return board->controller.GetUse(Game19Type::STARTPOINT); } },
    { "Game19Board.ClearActorPool", [](Ref<Game19Board> board) { board->Clear(); } },
    { "Game19Board.IsDieAllActor", [](Ref<Game19Board> board) { return board->IsEmpty(); } },
};
