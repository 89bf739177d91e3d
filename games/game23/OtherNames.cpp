#include "for-modules/OtherNames.h"
#include "games/game23/Game23Editor.h"
#include "games/game23/Game23Node.h"

static void Show(const std::vector<Ref<Object>>& all, bool isShown)
{
    for (const Ref<Object>& one : all)
        one->SetActive(isShown);
}

static void Show(Ref<Object> one, bool isShown)
{
    if (one)
        one->SetActive(isShown);
}

OTHER_NAMES(Game23Editor) = {
    { "Game23Editor.GenCheckerGrid", // an empty honeycomb of dots of this size, so far apart, on such a ground, so high
        [](Ref<Game23Editor> editor, int dim, float space, Vec2 cell, std::vector<float> ground, float y) {
            editor->Lay(dim, space, cell);
            editor->board->Place({ y }, ground);
        } },
    { "Game23Editor.GetCheckerGrid", [](Ref<Game23Editor> editor) { return editor->board->cells; } },
    // All of them, or the one on this dot
    { "Game23Editor.IsShowCheckerGrid", [](Ref<Game23Editor> editor, bool is) { Show(editor->board->cells, is); } },
    { "Game23Editor.IsShowCheckerPoint", [](Ref<Game23Editor> editor, bool is) { Show(editor->board->points, is); } },
    { "Game23Editor.IsShowLine", [](Ref<Game23Editor> editor, bool is) { Show(editor->board->lines, is); } },
    { "Game23Editor.IsShowCheckerGrid",
        [](Ref<Game23Editor> editor, bool is, std::string dot) { Show(editor->GetCheckerGrid(dot), is); } },
    { "Game23Editor.IsShowCheckerPoint",
        [](Ref<Game23Editor> editor, bool is, std::string dot) { Show(editor->GetCheckerPoint(dot), is); } },
    { "Game23Editor.IsShowLine",
        [](Ref<Game23Editor> editor, bool is, std::string one, std::string two) {
            Show(editor->GetLine(one, two), is);
        } },
    { "Game23Editor.IsShowLineDim",
        [](Ref<Game23Editor> editor, bool is, std::string one, std::string two) {
            Show(editor->GetLine(one, two), is);
        } },
    { "Game23Editor.AddRetreatRecord", // What follows can be taken back.
        [](Ref<Game23Editor> editor) { editor->board->Rules().Step(); } },
    { "Game23Editor.RemovePoint", "RemoveLineSegment" }, // with its lines
    { "Game23Editor.DimConverPos",                       // where a dot lies on the board
        [](Ref<Game23Editor> editor, std::string dot) {
            return editor->board->At(editor->board->Rules().PlaceOf(dot));
        } },
};
OTHER_NAMES(Game23Board) = {
    // A finger lands on a star or a line, moves, and lets go. Both are counted from 0.
    { "Game23Board.OnDownPoint",
        [](Ref<Game23Board> board, int star) {
            board->OnDown({ .at = board->points.at(size_t(star))->WorldAt().Flat() });
        } },
    { "Game23Board.OnDownLine",
        [](Ref<Game23Board> board, int line) {
            board->OnDown({ .at = board->lines.at(size_t(line))->WorldAt().Flat() });
        } },
    { "Game23Board.AutoDrag",
        [](Ref<Game23Board> board, Vec2 canvas) { board->OnDrag({ .finger = board->finger, .at = canvas }); } },
    { "Game23Board.OnUpPoint", "EndDrag" },
    { "Game23Board.AddPointEndDrag", "EndDrag" },
    { "Game23Board.OnUpLine", // wipes it away, while lines can be wiped
        [](Ref<Game23Board> board, int line) {
            board->OnUp({ .at = board->lines.at(size_t(line))->WorldAt().Flat() });
        } },
    { "Game23Board.GenLine", // Stars and lines are drawn anew, both together.
        [](Ref<Game23Board> board) { board->Draw(board->Rules().Now()); } },
    { "Game23Board.GenCheckerPoint", [](Ref<Game23Board> board) { board->Draw(board->Rules().Now()); } },
    { "Game23Board.ShowItem", "FadeIn" },
};
OTHER_NAMES(Game23Node) = {
    { "Game23Node.LoadRound", [](Ref<Game23Node> game) { game->LoadRoundScene(); }, "LoadRoundScene" },
    { "Game23Node.OnRetreat", // takes a step back
        [](Ref<Game23Node> game) {
            if (game->checker->isInput && game->rules.Undo())
                game->checker->Refresh();
        } },
    { "Game23Node.SetTheme", // 0 or 1; any other one changes nothing
        [](Ref<Game23Node> game, int index) {
            for (int i = 0; index >= 0 && index < int(game->themes.size()) && i < int(game->themes.size()); ++i)
                game->themes[size_t(i)]->SetActive(i == index);
        } },
};
