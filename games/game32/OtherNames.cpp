#include "for-modules/OtherNames.h"
#include "for-modules/BoardCells.h"
#include "games/game32/Game32Node.h"
#include "stage/Log.h"

static BoardCells CellsOf(const Game32Controller& rules) { return { rules.rows, rules.columns }; }

OTHER_NAMES(Game32Board) = {
    { "Game32Board.Value", // the letter on this cell; with a letter, that one from here on
        [](Ref<Game32Board> board, int cell, std::optional<std::string> letter) {
            char& value = board->rules->cells.at(size_t(cell)).letter;
            const Ref<Picture> picture = board->items.at(size_t(cell))->Child("Letter")->Find<Picture>();
            const bool hasPicture = letter && letter->size() == 1 && Game32Controller::HasPicture(letter->front());
            if (letter)
                picture->object->SetActive(hasPicture);
            if (hasPicture) {
                value = letter->front();
                picture->SetSprite(board->letters.at(size_t(value - 'a')));
            } else if (letter) {
                WriteLog(LogKind::Error, "找不到 Game32Node." + *letter + " .");
            }
            return value ? std::string(1, value) : "";
        } },
};
OTHER_NAMES(Game32Node) = {
    BOARD_NAMES(Game32Node, CellsOf(game->rules)),
    { "Game32Node.FromToDirection",
        [](Ref<Game32Node> game, int from, int to) {
            if (!CellsOf(game->rules).AreJoined({ from, to }))
                throw std::invalid_argument("只有相邻的两个 item 才能传入 FromToDirection 方法。");
            return CellsOf(game->rules).WayTo(from, to);
        } },
    { "Game32Node.IsValidLine", // also when it comes back to a letter
        [](Ref<Game32Node> game, std::vector<int> cells) { return CellsOf(game->rules).AreJoined(cells); } },
    // A finger on the letters
    { "Game32Node.OnItemDown",
        [](Ref<Game32Node> game, int cell) {
            if (!game->Interactable)
                return;
            game->rules.Begin(cell);
            game->board->Refresh();
        } },
    { "Game32Node.OnItemEnter",
        [](Ref<Game32Node> game, int cell) {
            if (!game->Interactable || game->rules.line.empty())
                return;
            game->rules.Enter(cell);
            game->board->Refresh();
        } },
    { "Game32Node.OnItemUp",
        [](Ref<Game32Node> game) {
            if (game->Interactable && !game->rules.line.empty())
                game->OnTraced();
        } },
    { "Game32Node.DrawLine", // from letter to letter
        [](Ref<Game32Node> game, std::vector<int> cells) {
            for (size_t i = 0; i < cells.size(); ++i)
                i == 0 ? game->rules.Begin(cells[i]) : game->rules.Enter(cells[i]);
            game->board->Refresh();
        } },
};
