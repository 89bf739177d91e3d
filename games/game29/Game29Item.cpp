/*
 * Draws one cell from the state of the stroke: its leaf, a piece of the body, the tail or nothing.
 * Show works everything out anew from the cell's place in selectItems, so it needs no word about
 * what has changed since the last time. PlayAnim hides the dotted lines until the next Show.
 */
#include "games/game29/Game29Item.h"
#include "stage/HotFix.h"
#include <algorithm>

COMPONENT(Game29Item, Component)

void Game29Item::Show(const Game29Controller& rules, int cell, const Game29Look& look)
{
    HOTFIX(rules, cell, look);
    const std::vector<int>& stroke = rules.selectItems;
    const auto at = std::ranges::find(stroke, cell);
    const bool isOn = at != stroke.end(), isHead = isOn && at + 1 == stroke.end();
    const int before = isOn && at != stroke.begin() ? at[-1] : Game29Controller::none;
    const int after = isOn && !isHead ? at[1] : Game29Controller::none;
    // In the order of the spots: up, right, down, left. On a board 4 wide, cell 5 has 1, 6, 9 and
    // 4.
    const int sides[] = { cell - rules.board.row, cell + 1, cell + rules.board.row, cell - 1 };

    const Color ink { 0.23f, 0.14f, 0.32f };
    const Color dark = Mix(look.color, ink, 0.4f), join = Mix(look.color, ink, 0.1f);
    // The start shows no leaf even before the stroke begins, because the head waits there.
    normal->SetActive(rules.IsShown(cell) && !isOn && cell != rules.start);
    shade->object->SetActive(isOn);
    shade->SetColor(dark);
    selectImg->object->SetActive(isOn && !isHead);
    selectImg->SetColor(look.color);
    for (int side = 0; side < 4; ++side) {
        const bool isLinked = sides[side] == before || sides[side] == after;
        // The tail shows only where the body goes on.
        const bool hasSpot = before == Game29Controller::none ? sides[side] == after : sides[side] != before;
        // In the stroke 1, 2, 5 on a board 3 wide, cell 1 is the tail and gets one spot, to the
        // right; cell 2 gets three, on each side but the left, where the body came from.
        spots[side]->object->SetActive(isOn && !isHead && hasSpot);
        spots[side]->SetColor(look.spots);
        lines[size_t(side) + 1]->SetActive(isOn && !isHead && isLinked);
    }
    lines[0]->SetActive(isOn && !isHead);
    // The head takes part here, though it has no body picture: if it lies left of the cell before
    // it, or above it, no other cell draws that link.
    for (int i = 0; i < 2; ++i) { // right and down
        const bool isLinked = sides[i + 1] == before || sides[i + 1] == after;
        joins[i]->object->SetActive(isOn && isLinked);
        joins[i]->SetColor(join);
        joinShades[i]->object->SetActive(isOn && isLinked);
        joinShades[i]->SetColor(dark);
    }
}

void Game29Item::PlayAnim()
{
    HOTFIX();
    for (const Ref<Object>& line : lines)
        line->SetActive(false);
}
