#include "for-modules/OtherNames.h"
#include "games/game13/Game13MapManager.h"

OTHER_NAMES(Game13MapManager) = {
    { "Game13MapManager.SearchItem", // none: The board ends there.
        [](Ref<Game13MapManager> board, int row, int column) -> Ref<Game13Item> {
            const int columns = board->gridGroup->columns, place = row * columns + column;
            const bool isThere = column >= 0 && column < columns && place >= 0 && place < int(board->nowItems.size());
            return isThere ? board->nowItems[size_t(place)] : nullptr;
        } },
    { "Game13Item.ActivityNormal", [](Ref<Game13Item> card) { card->Show(Game13Face::Normal); } },
    { "Game13Item.ActivityRight", [](Ref<Game13Item> card) { card->Show(Game13Face::Right); } },
    { "Game13Item.GameOverActivityAnswer", [](Ref<Game13Item> card) { card->Show(Game13Face::Answer); } },
};
