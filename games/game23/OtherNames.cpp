#include "for-modules/OtherNames.h"
#include "games/game23/Game23Editor.h"
#include "games/game23/Game23Node.h"

static void Show(const std::vector<Ref<Object>>& all, bool isShown)
{
    for (const Ref<Object>& one : all)
        one->SetActive(isShown);
}

OTHER_NAMES(Game23Editor) = {
    { "Game23Editor.IsShowCheckerGrid", [](Ref<Game23Editor> editor, bool is) { Show(editor->board->cells, is); } },
    { "Game23Editor.IsShowCheckerPoint", [](Ref<Game23Editor> editor, bool is) { Show(editor->board->points, is); } },
    { "Game23Editor.IsShowLine", [](Ref<Game23Editor> editor, bool is) { Show(editor->board->lines, is); } },
    { "Game23Editor.IsShowLineDim",
        [](Ref<Game23Editor> editor, bool isShown, std::string one, std::string two) {
            editor->GetLine(one, two)->SetActive(isShown);
        } },
    { "Game23Editor.AddRetreatRecord", // What follows can be taken back.
        [](Ref<Game23Editor> editor) { editor->board->Rules().Step(); } },
};
OTHER_NAMES(Game23Node) = {
    { "Game23Node.OnRetreat", // takes a step back
        [](Ref<Game23Node> game) {
            if (game->rules.Undo())
                game->checker->Refresh();
        } },
    { "Game23Node.SetTheme", // 0 or 1; any other one changes nothing
        [](Ref<Game23Node> game, int index) {
            for (int i = 0; index >= 0 && index < int(game->themes.size()) && i < int(game->themes.size()); ++i)
                game->themes[size_t(i)]->SetActive(i == index);
        } },
};
