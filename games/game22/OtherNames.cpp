#include "for-modules/OtherNames.h"
#include "games/framework/MapFlip.h"
#include "games/game22/Game22MapManager.h"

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
        [](Ref<Game22MapManager> board, int type) { FlipMap(board->object, MapFlipType(type)); } },
    { "Game22MapManager.ClearSelectStatu", [](Ref<Game22MapManager> board) { board->Draw({}); } },
};
