#include "games/game8/Game8Board.h"
#include "framework/UIUtils.h"
#include "games/game8/Game8Star.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Tween.h"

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

// ---- Tiles ----

void Game8Board::GenerateObjects(const Game8Controller& rules)
{
    HOTFIX(rules);
    for (const Ref<Game8Tile>& old : std::exchange(tiles, {}))
        old->object->Destroy();
    for (int i = 1; i <= rules.RowCount * rules.ColumnCount; ++i) {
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
    HOTFIX(rules);
    for (int i = 0; i < std::ssize(tiles); ++i)
        tiles[i]->Show(rules, *this, i);
}

void Game8Board::Sparkle(const Game8Controller::Line& line)
{
    HOTFIX(line);
    for (const int tile : line)
        StarPool.Get()->Go(tiles.at(tile)->object);
}

void Game8Board::RunLight(const Game8Controller::Line& line, float seconds)
{
    HOTFIX(line, seconds);
    if (line.empty()) // There is none of this colour.
        return;
    const Ref<Object> light = lightTemplate->Copy(starContainer);
    std::vector<Vec2> way;
    for (const int tile : line)
        way.push_back(starContainer->ToOwn(tiles.at(tile)->object->WorldAt()).Flat());
    light->SetAt(way.front());
    light->SetActive(true);
    MoveAlong(light, std::move(way), seconds).With(Ease::InOut).Then(light->Find<Picture>().Get(), [light] {
        light->Destroy();
    });
}
