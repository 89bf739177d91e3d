#include "for-modules/OtherNames.h"
#include "games/game19/Game19Node.h"
#include "utils/Linq.h"

OTHER_NAMES(Game19Node) = {
    { "Game19Node.GameRoundEnd", // No train is left, and none comes.
        [](Ref<Game19Node> game) {
            game->GamePause();
            game->board->Clear();
        } },
    { "Game19Node.GenActorGroup", // a schedule of this round, in so many groups: how long each train waits in its gate
        [](Ref<Game19Node> game, std::optional<int> groups) {
            Game19Round round = game->Round();
            round.genGroupCnt = groups.value_or(round.genGroupCnt);
            return round.GenActorGroup();
        } },
    { "Game19Node.ChangeResult", // judges a train that has got to this cell
        [](Ref<Game19Node> game, std::optional<int> cell, Ref<Game19Train> train) {
            if (!cell || !train)
                return;
            train->actor.cell = *cell;
            game->OnArrive(train);
        } },
    { "Game19Node.ReadyNextActor", // One more train looks out of this gate, until DaltyMove sends it.
        [](Ref<Game19Node> game, int gate) {
            const std::vector<int> homes = game->board->controller.GetUse(Game19Type::TARGET);
            return homes.empty() ? Ref<Game19Train>() : game->board->GenActor(gate, Linq::Random(homes));
        } },
    { "Game19Node.DaltyMove",
        [](Ref<Game19Node> game, Ref<Game19Train> train) { // It leaves.
            game->board->Move(train, game->Round().moveSpeed);
        } },
};
OTHER_NAMES(Game19Board) = {
    { "Game19Board.GetUseTargetGrid",
        [](Ref<Game19Board> board) { return board->controller.GetUse(Game19Type::TARGET); } },
    { "Game19Board.GetUseStartGrid",
        [](Ref<Game19Board> board) { return board->controller.GetUse(Game19Type::STARTPOINT); } },
    { "Game19Board.GetChecker", // the cells where something of this kind lies
        [](Ref<Game19Board> board, Game19Type type) { return board->controller.GetUse(type); } },
    { "Game19Board.LoadChecker", "LoadRound" },
    { "Game19Board.CalculatCheckerGridSize", Game19Board::GridSize },
    { "Game19Board.OnEnter", "OnTapped" }, // a tap on a switch
    { "Game19Board.GetToConterAfterMoveForward",
        [](Ref<Game19Board> board, int cell, Game19Forward going) { return board->controller.OutOf(cell, going); } },
    { "Game19Board.GetToConterAfterOutPos", // where a train leaves this cell that goes there
        [](Ref<Game19Board> board, int cell, Game19Forward going) {
            const Vec2 at = board->PlaceOf(cell) + Game19Board::Towards(going) * (Game19Board::side / 2);
            return board->trains->ToWorld({ at.x, at.y, 0 });
        } },
    { "Game19Board.SetProperty", // The train has another home.
        [](Ref<Game19Board> board, Ref<Game19Train> train, int house) { board->SetHome(train, house); }, "SetHome" },
    { "Game19Board.ClearActorPool", "Clear" },
    { "Game19Board.IsDieAllActor", "IsEmpty" },
};
