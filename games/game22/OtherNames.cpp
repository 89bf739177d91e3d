#include "for-modules/OtherNames.h"
#include "games/framework/MapFlip.h"
#include "games/framework/SingleGameManager.h"
#include "games/game22/Game22Node.h"
#include "utils/Linq.h"

OTHER_NAMES(Game22MapManager) = {
    { "Game22MapManager.SetLine", // The path goes on to this cell, or back there.
        [](Ref<Game22MapManager> board, int cell) {
            Game22Controller& rules = board->Controller;
            if (rules.selectItems.empty() ? rules.Press(cell) : rules.Enter(cell))
                board->ShowPath();
        } },
    { "Game22MapManager.RemoveAfterTarget", // It ends at this cell; all of it goes when that is not on it.
        [](Ref<Game22MapManager> board, std::optional<int> cell) {
            std::vector<int> path = board->Controller.selectItems;
            const auto last = std::ranges::find(path, cell);
            path.erase(last == path.end() ? path.begin() : last + 1, path.end());
            board->Draw(path);
        } },
    { "Game22MapManager.ClearSelectStatu", [](Ref<Game22MapManager> board) { board->Draw({}); } },
    { "Game22MapManager.Down", // A finger touches this cell,
        [](Ref<Game22MapManager> board, int cell) {
            if (board->isPlaying && board->Controller.selectItems.empty() && board->Controller.Press(cell))
                board->ShowPath();
        } },
    { "Game22MapManager.Up", // and leaves. Only at the end the path stays.
        [](Ref<Game22MapManager> board) {
            if (board->isPlaying)
                board->Draw({});
        } },
};
static const HotModule::Word names[] = {
    { "Game22MapData.GetTargetMapData", // one of the boards of this size with so many bombs; there may be none
        [](int mapConfigId, int bombNum) -> std::optional<Game22Map> {
            const std::optional<Json> table = SingleGameManager::GetGameJsonDataByGameId("Game22MapDataConfig", "22");
            const auto boards = Game22MapManager::Boards(table.value(), mapConfigId, bombNum);
            if (boards.empty())
                return {};
            return Game22Map { mapConfigId, bombNum, Linq::Random(boards) };
        } },
};
OTHER_NAMES(Game22Item) = {
    { "Game22Item.OnShank", // so much later, and then follows what follows
        [](Ref<Game22Item> cell, float delay, Then then) {
            constexpr float flashes = 0.35f;
            cell->After(delay, [cell] { cell->OnShank(); });
            cell->After(delay + flashes, std::move(then));
        } },
    { "Game22Item.Flip", // over, to its bomb; or back, to the mark of the first or the last cell
        [](Ref<Game22Item> cell, bool isFaceUp) {
            const Ref<Game22MapManager> board = cell->object->FindAbove<Game22MapManager>();
            board->FlipItem(int(std::ranges::find(board->nowItems, cell) - board->nowItems.begin()), isFaceUp);
        } },
    { "Game22Item.SetSelect", "SetSelectStatu" },
    { "Game22Item.setResultWrong",
        [](Ref<Game22Item> cell, bool isSafe) {
            if (isSafe)
                cell->SetResultWrong();
        } },
};
OTHER_NAMES(Game22Node) = {
    { "Game22MapManager.Flip", // 1 and 2: over to the side, or down; 3 and 4: clockwise, or not. After so many turns
        [](Ref<Game22MapManager> board, int type, std::optional<int> left) { // the child may draw.
            const Ref<Game22Node> game = board->object->FindAbove<Game22Node>();
            const Game22Round& round = game->Round();
            board->Start(FlipMap(
                *board, type, left.value_or(1), MapFlips(round.flipMode, round.flipCount, round.isRandom), [game] {
                    game->InRound(0, [game] {
                        game->map->SetIsPlaying(true);
                        game->Interactable = true;
                    });
                }));
        } },
    { "Game22Node.GetNextFlipMode", // as Flip takes it; left: turns that are still to come, with this one
        [](Ref<Game22Node> game, int left) {
            const Game22Round& round = game->Round();
            return int(MapFlips(round.flipMode, round.flipCount, round.isRandom).at(size_t(round.flipCount - left)));
        } },
    { "Game22Node.RefreshCurrentRoundTargetItems", [](Ref<Game22Node> game) { game->LoadRoundScene(); },
        "LoadRoundScene" },
    { "Game22Node.PlayEnterAnimation",
        [](Ref<Game22Node> game, Then then) { game->PlaySceneAnimation(true, false, then); } },
    { "Game22Node.PlayExitAnimation",
        [](Ref<Game22Node> game, Then then) { game->PlaySceneAnimation(false, false, then); } },
};
