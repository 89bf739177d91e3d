#include "for-modules/OtherNames.h"
#include "for-modules/BoardCells.h"
#include "games/game8/Game8Node.h"
#include "games/game8/Game8Teaching.h"
#include "utils/Linq.h"

static BoardCells CellsOf(const Game8Controller& board) { return { board.RowCount, board.ColumnCount }; }

OTHER_NAMES(Game8Node) = {
    BOARD_NAMES(Game8Node, CellsOf(game->Controller)),
    { "Game8Node.GenerateFeasibleTileModels", // another riddle for the same tiles, as the round wants it
        [](Ref<Game8Node> game) {
            Game8Controller& board = game->Controller;
            board.GenerateFeasibleTileModels(board.RowCount, board.ColumnCount, game->Round().Colors());
        } },
    { "Game8Node.IsValidLine",
        [](Ref<Game8Node> game, std::vector<int> tiles) { return game->Controller.IsValidLine(tiles); } },
    { "Game8Node.DrawLineStartWithEndPoint", // from a lantern over these tiles, as a finger does
        [](Ref<Game8Node> game, std::vector<int> line) {
            if (!game->Interactable || !game->Controller.IsValidLine(line))
                return;
            game->OnDown(line.front());
            for (const int tile : line)
                game->OnEnter(tile);
            game->OnUp();
        } },
    { "Game8Node.EraseOne", // the last tile of a pipe, which then ends at the one before it
        [](Ref<Game8Node> game, int last, int before) {
            for (Game8Controller::Line& line : game->Controller.Lines)
                if (std::ranges::equal(line | std::views::reverse | std::views::take(2), std::array { last, before }))
                    line.resize(line.size() > 2 ? line.size() - 1 : 0); // A lantern alone is no pipe.
            game->stage->Show(game->Controller);
        } },
    { "Game8Node.EraseColor", // its whole pipe
        [](Ref<Game8Node> game, int color) {
            game->Controller.Lines.at(size_t(color)).clear();
            game->stage->Show(game->Controller);
        } },
    { "Game8Node.OnVoiceButtonClick", [](Ref<Game8Node> game) { game->SaySentence(); }, "SaySentence" },
};
OTHER_NAMES(Game8Tile) = {
    { "Game8Tile.InactivePipes", [](Ref<Game8Tile> tile) { tile->ShowPipe({}); } }, // until the board is shown anew
};
OTHER_NAMES(Game8Step) = {
    // A finger lands on this tile, or gets there.
    { "Game8Step.OnDown",
        [](Ref<Game8Step> step, Ref<Game8Tile> tile) { step->OnDown(Linq::IndexOf(step->board->tiles, tile)); } },
    { "Game8Step.OnEnter",
        [](Ref<Game8Step> step, Ref<Game8Tile> tile) { step->OnEnter(Linq::IndexOf(step->board->tiles, tile)); } },
};
