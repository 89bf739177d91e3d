#include "for-modules/OtherNames.h"
#include "games/framework/MapFlip.h"
#include "games/game13/Game13Node.h"

OTHER_NAMES(Game13MapManager) = {
    { "Game13MapManager.SearchItem", // none: The board ends there.
        [](Ref<Game13MapManager> board, int row, int column) -> Ref<Game13Item> {
            const int columns = board->gridGroup->columns, place = row * columns + column;
            const bool isThere = column >= 0 && column < columns && place >= 0 && place < int(board->nowItems.size());
            return isThere ? board->nowItems[size_t(place)] : nullptr;
        } },
    { "Game13MapManager.Flip", // the board, as the levels number it: 1 to 4
        [](Ref<Game13MapManager> board, int mode) {
            for (const MapFlipType turn : MapFlips({ mode }, 1, false))
                FlipMap(board->object, turn);
        } },
    { "Game13Item.ActivityNormal", [](Ref<Game13Item> card) { card->Show(Game13Face::Normal); } },
    { "Game13Item.ActivityRight", [](Ref<Game13Item> card) { card->Show(Game13Face::Right); } },
    { "Game13Item.GameOverActivityAnswer", [](Ref<Game13Item> card) { card->Show(Game13Face::Answer); } },
};
OTHER_NAMES(Game13Node) = {
    { "Game13Node.GetNextFlipMode", // how the board turns when so many turns of its round are left, this one included
        [](Ref<Game13Node> game, int left) {
            const Game13Round& round = game->Round();
            return int(MapFlips(round.flipMode, round.flipCount, round.isRandom).at(size_t(round.flipCount - left)));
        } },
};
