#include "for-modules/OtherNames.h"
#include "games/framework/MapFlip.h"
#include "games/game7/Game7Node.h"
#include "games/game7/Game7Teaching.h"

OTHER_NAMES(Game7GamePnl) = {
    { "Game7GamePnl.GetGroupIndex", // the colour of a cell; −1: The board has none there.
        [](Ref<Game7GamePnl> board, int cell) {
            const std::vector<int>& colors = board->Controller.groupIndex;
            return cell >= 0 && cell < std::ssize(colors) ? colors[size_t(cell)] : Game7GamePnl::none;
        } },
    { "Game7GamePnl.PlayMapCa", // slides along these three places; then its numerals pop in
        [](Ref<Game7GamePnl> board, Vec2 from, Vec2 middle, Vec2 to, Then then) {
            SlideMap(board, from, middle, to).Then(board.Get(), [board, then] {
                then();
                board->PlayItemAnim();
            });
        } },
    { "Game7GamePnl.InputNumWithRefresh", // 0 takes away what is there.
        [](Ref<Game7GamePnl> board, int cell, int numeral) {
            numeral ? board->Enter(cell, numeral) : board->Remove(cell);
        } },
    { "Game7Step.OnClieckEnd", [](Ref<Game7Step> step) { step->OnClickEnd(step->trigger); } },
    { "Game7Step.ExitCaEnd", "Next" },
};
OTHER_NAMES(Game7Node) = {
    { "Game7GamePnl.CreateGame", // another board: so many rows, and cells that are filled at first
        [](Ref<Game7GamePnl> board, int palaceNum, int knownNum) {
            Game7Round round = board->object->FindAbove<Game7Node>()->Round();
            round.palaceCount = palaceNum;
            round.knownCount = knownNum;
            board->Controller.CreateGame(round, board->isRandom);
            board->CreateMap(true);
        } },
};
