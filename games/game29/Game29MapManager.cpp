/*
 * Lays out the board as copies of one template cell and moves the creature's head over them. Init
 * has to come first: it picks the creature, fills allItems in the order of the cells and leaves
 * the head at scale 0, unseen until Pop. After a change of the rules the caller hands them to
 * Show, which redraws the cells and sends the head to the end of the stroke. Nod, Shake and Dance
 * are mere movements and leave the rules alone.
 */
#include "games/game29/Game29MapManager.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Random.h"
#include "stage/Tween.h"

COMPONENT(Game29MapManager, Component)

void Game29MapManager::Init(const Game29Controller& rules, const GameMapModel& size)
{
    HOTFIX(rules, size);
    constexpr float highest = 1040, apart = 0.95f;
    // A map higher than 1040 shrinks to fit, so 1300 gives a scale of 0.8; a lower one keeps its
    // size.
    object->SetScale(std::min(1.f, highest / size.mapSize.y));
    object->SetSize(size.mapSize);
    GameMap::SetGridLayoutGroupData(size, grid);
    grid->cell = grid->cell * apart;
    grid->columns = rules.board.row;
    grid->padding = {}; // The cells stand in the middle.

    const int others = int(looks.size()) - 1;
    // The first board may get any creature. Later the index goes on by at least 1 and less than a
    // full turn, so with two looks or more the same one can't follow itself: of four, index 3 and
    // a step of 2 give 5 % 4 = 1.
    index = index < 0 ? Random::Below(others + 1) : (index + Random::Between(1, others)) % (others + 1);
    for (const Ref<Game29Item>& old : std::exchange(allItems, {}))
        old->object->Destroy();
    for (size_t i = 0; i < rules.board.isShow.size(); ++i) {
        const Ref<Object> made = itemTemplate->Copy(grid->object);
        made->SetActive(true);
        allItems.push_back(made->Find<Game29Item>());
    }
    // Show reads the cells' places to put the head on one, so the grid has to set them before
    // that.
    Layout::Now(grid->object);
    head->SetSprite(looks[index].head);
    constexpr float ears = 1.31f; // and whatever else stands out from a cell
    head->object->SetSize(grid->cell * ears);
    head->object->SetScale(0);
    Show(rules);
}

void Game29MapManager::Show(const Game29Controller& rules)
{
    HOTFIX(rules);
    for (int cell = 0; cell < std::ssize(allItems); ++cell)
        allItems[cell]->Show(rules, cell, looks.at(index));
    const int at = rules.selectItems.empty() ? rules.start : rules.selectItems.back();
    constexpr float step = 0.08f;
    // With neither a stroke nor a start the head stays where it is.
    if (at != Game29Controller::none)
        MoveLocalTo(head, allItems.at(at)->object->LocalAt(), step);
}

void Game29MapManager::Pop()
{
    HOTFIX();
    constexpr float waking = 0.4f;
    ScaleTo(head, 1, waking).With(Ease::Pop);
}

void Game29MapManager::Nod()
{
    HOTFIX();
    constexpr float half = 0.12f;
    Sequence(ScaleTo(head, 1.2f, half), ScaleTo(head, 1, half));
}

void Game29MapManager::Shake()
{
    HOTFIX();
    constexpr float step = 0.08f, angle = 14;
    // The two middle turns go through 28 degrees instead of 14, so they get twice the time and the
    // speed stays even.
    Sequence(TurnTo(head, angle, step), TurnTo(head, -angle, 2 * step), TurnTo(head, angle, 2 * step),
        TurnTo(head, 0, step));
}

float Game29MapManager::Dance(const Game29Controller& rules)
{
    HOTFIX(rules);
    constexpr float hop = 0.12f, wide = 1.14f, longest = 0.6f;
    // Up to 15 pieces follow each other by 0.04 seconds. A longer body shares 0.6 seconds: 30
    // pieces are 0.02 apart.
    const float apart = std::min(0.04f, longest / float(rules.selectItems.size()));
    float begins = 0;
    for (const int cell : rules.selectItems) {
        const Ref<Object> piece = allItems.at(cell)->object;
        Sequence(ScaleTo(piece, wide, hop).After(begins), ScaleTo(piece, 1, hop));
        begins += apart;
    }
    Sequence(ScaleTo(head, wide, hop).After(begins), ScaleTo(head, 1, hop)).Repeat(2);
    // The head begins after the last piece and goes up and down twice, which makes four hops. For
    // 10 cells that is 0.4 + 0.48 = 0.88 seconds.
    return begins + 4 * hop;
}
