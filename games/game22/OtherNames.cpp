#include "for-modules/OtherNames.h"
#include "games/framework/MapFlip.h"
#include "games/game22/Game22Node.h"

OTHER_NAMES(Game22MapManager) = {
    { "Game22MapManager.SetLine", // The path goes on to this cell, or back there.
        [](Ref<Game22MapManager> board, int cell) {
            Game22Controller& rules = board->Controller;
            if (rules.selectItems.empty() ? rules.Press(cell) : rules.Enter(cell))
                board->ShowPath();
        } },
    { "Game22MapManager.RemoveAfterTarget", // It ends at this cell; all of it goes when that is not on it.
        [](Ref<Game22MapManager> board, int cell) {
            std::vector<int> path = board->Controller.selectItems;
            const auto last = std::ranges::find(path, cell);
            path.erase(last == path.end() ? path.begin() : last + 1, path.end());
            board->Draw(path);
        } },
    { "Game22MapManager.Flip", // 1 and 2: over to the side, or down; 3 and 4: clockwise, or not
        [](Ref<Game22MapManager> board, int type) {
            if (type >= 1 && type <= 4)
                FlipMap(board->object, MapFlipType(type));
        } },
    { "Game22MapManager.ClearSelectStatu", [](Ref<Game22MapManager> board) { board->Draw({}); } },
    { "Game22MapManager.Down", // A finger touches this cell,
        [](Ref<Game22MapManager> board, int cell) {
            if (board->isPlaying && board->Controller.Press(cell))
                board->ShowPath();
        } },
    { "Game22MapManager.Up", // and leaves. Only at the end the path stays.
        [](Ref<Game22MapManager> board) {
            if (board->isPlaying)
                board->Draw({});
        } },
};
OTHER_NAMES(Game22Item) = {
    { "Game22Item.SetSelect", [](Ref<Game22Item> cell) { cell->SetSelectStatu(); } },
    { "Game22Item.setResultWrong",
        [](Ref<Game22Item> cell, bool isSafe) {
            if (isSafe)
                cell->SetResultWrong();
        } },
};
OTHER_NAMES(Game22Node) = {
    { "Game22Node.GetNextFlipMode", // as Flip takes it; left: turns that are still to come, with this one
        [](Ref<Game22Node> game, int left) {
            const Game22Round& round = game->Round();
            return int(MapFlips(round.flipMode, round.flipCount, round.isRandom).at(size_t(round.flipCount - left)));
        } },
    { "Game22Node.RefreshCurrentRoundTargetItems", [](Ref<Game22Node> game) { game->LoadRoundScene(); } },
    { "Game22Node.PlayEnterAnimation",
        [](Ref<Game22Node> game, Then then) { game->PlaySceneAnimation(true, false, then); } },
    { "Game22Node.PlayExitAnimation",
        [](Ref<Game22Node> game, Then then) { game->PlaySceneAnimation(false, false, then); } },
};
