#include "games/game8/Game8Board.h"
#include "framework/AudioManager.h"
#include "framework/InputUtils.h"
#include "framework/UIUtils.h"
#include "games/game8/Game8Star.h"
#include "stage/Layout.h"

COMPONENT(Game8Board, Component)

Game8Board::Game8Board()
    : StarPool(
        [this] {
            const Ref<Game8Star> star = starTemplate->object->Copy(starContainer)->Find<Game8Star>();
            star->onGone.Add(this, [this](Ref<Game8Star> gone) { StarPool.Release(gone); });
            return star;
        },
        [](Ref<Game8Star>& star) { star->object->SetActive(true); },
        [](Ref<Game8Star>& star) { star->object->SetActive(false); })
{
}

void Game8Board::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&Game8Board::OnPress>(this);
    touch->onDrag.Add<&Game8Board::OnDrag>(this);
    touch->onRelease.Add<&Game8Board::OnRelease>(this);
}

// ---- Tiles ----

void Game8Board::GenerateObjects(const Game8Controller& rules)
{
    for (const Ref<Game8Tile>& old : std::exchange(tiles, {}))
        old->object->Destroy();
    rows = rules.RowCount;
    columns = rules.ColumnCount;
    for (int i = 1; i <= rows * columns; ++i) {
        const Ref<Object> made = tileTemplate->Copy(object);
        made->name = "tile" + std::to_string(i);
        made->SetActive(true);
        tiles.push_back(made->Find<Game8Tile>());
    }
    Layout::Now(object);
    Show(rules);
}

void Game8Board::Show(const Game8Controller& rules)
{
    for (int i = 0; i < std::ssize(tiles); ++i)
        tiles[size_t(i)]->Show(rules, *this, i);
}

void Game8Board::Sparkle(const Game8Controller::Line& line)
{
    AudioManager::Instance()->PlayTempSound("Shining", "CommonResources");
    for (const int tile : line)
        StarPool.Get()->Go(tiles.at(size_t(tile))->object);
}

// ---- The finger ----

void Game8Board::SetInteractable(bool value)
{
    Interactable = value;
    if (!Interactable && pointerDownHint)
        pointerDownHint->SetActive(false);
}

Vec2 Game8Board::InCells(Vec2 canvas) const
{
    const Ref<Grid> grid = Find<Grid>();
    const Vec2 step = grid->cell + grid->spacing, fromMiddle = object->OnPlane(canvas) - object->Area().Centre();
    return { float(columns) / 2 + fromMiddle.x / step.x, float(rows) / 2 - fromMiddle.y / step.y };
}

int Game8Board::TileAt(Vec2 cells) const
{
    const int row = int(std::floor(cells.y)), column = int(std::floor(cells.x));
    const bool isThere = row >= 0 && row < rows && column >= 0 && column < columns;
    return isThere ? row * columns + column : Game8Controller::none;
}

void Game8Board::OnPress(const TouchEvent& touch)
{
    if (!Interactable || !InputUtils::TriggeredByFirstPointer(touch))
        return;
    finger = InCells(touch.at);
    reached = TileAt(finger);
    if (reached == Game8Controller::none)
        return;
    if (pointerDownHint) {
        pointerDownHint->SetWorldAt(tiles.at(size_t(reached))->object->WorldAt());
        pointerDownHint->SetActive(true);
    }
    onDown(reached);
}

void Game8Board::OnDrag(const TouchEvent& touch)
{
    if (!Interactable || !InputUtils::TriggeredByFirstPointer(touch))
        return;
    if (pointerDownHint)
        pointerDownHint->SetWorldAt({ touch.at.x, touch.at.y, 0 });
    const Vec2 from = std::exchange(finger, InCells(touch.at)), way = finger - from;
    const Vec2 wall { std::floor(std::max(from.x, finger.x)), std::floor(std::max(from.y, finger.y)) };
    const bool isCorner = std::floor(from.x) != std::floor(finger.x) && std::floor(from.y) != std::floor(finger.y);
    if (isCorner) // It also passes one of the two tiles beside the corner.
        Reach(TileAt((wall.x - from.x) / way.x < (wall.y - from.y) / way.y ? Vec2 { finger.x, from.y }
                                                                           : Vec2 { from.x, finger.y }));
    Reach(TileAt(finger));
}

void Game8Board::Reach(int tile)
{
    if (std::exchange(reached, tile) != tile && tile != Game8Controller::none)
        onEnter(tile);
}

void Game8Board::OnRelease(const TouchEvent& touch)
{
    if (!Interactable || !InputUtils::TriggeredByFirstPointer(touch))
        return;
    if (pointerDownHint)
        pointerDownHint->SetActive(false);
    onUp();
}
