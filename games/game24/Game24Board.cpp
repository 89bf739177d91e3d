/*
 * Lays out a grid of pictures, brings it in and out, and turns it as a whole. Show must come
 * first: it rebuilds the cells with their icons hidden and the board scaled to nothing, then Come
 * makes it visible and Reveal opens single icons. Taps leave through onClick with the cell's index
 * in the grid.
 */
#include "games/game24/Game24Board.h"
#include "stage/HotFix.h"
#include "stage/Layout.h"
#include "stage/Tween.h"
#include "widgets/CommonAnimationNew.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game24Board, Component)

void Game24Board::Show(const std::vector<int>& grid, const std::vector<Sprite>& pictures, const GameMapModel& size)
{
    HOTFIX(grid, pictures, size);
    for (const Ref<Object>& old : std::exchange(cells, {}))
        old->Destroy();
    // Fits the height into room, but enlarges at most 1.25 times: with 580, a map 725 high gets
    // 0.8.
    object->SetScale(std::min(room / size.mapSize.y, 1.25f));
    coming->object->SetScale(0);
    turning->object->SetAngle(0);
    turning->object->SetSize(size.mapSize);
    GameMap::SetGridLayoutGroupData(size, turning);
    turning->padding = {}; // The cells stand in the middle.
    for (int i = 0; i < std::ssize(grid); ++i) {
        const Ref<Object> cell = cellTemplate->Copy(turning->object);
        cell->SetActive(true);
        const Ref<Picture> icon = cell->Child("Icon")->Find<Picture>();
        if (const int picture = grid[i]; picture >= 0)
            icon->SetSprite(pictures.at(picture));
        icon->object->SetActive(false);
        UiEventListener::Get(cell)->onClick.Add(this, [this, i](Ref<Object>) { onClick(i); });
        cells.push_back(cell);
    }
    Layout::Now(turning->object);
}

void Game24Board::Come()
{
    HOTFIX();
    coming->PlayScale(0);
}

void Game24Board::Leave()
{
    HOTFIX();
    coming->PlayScale(1);
}

float Game24Board::Turn(const std::vector<float>& angles)
{
    HOTFIX(angles);
    constexpr float seconds = 0.35f; // for each turn, and for the rest after it
    std::vector<Tween> turns;
    // Goes from the last angle to the first: { 90, 180 } turns to 180, rests, then turns to 90.
    // Each takes 0.35 s and as much rest, so 1.4 s are returned, the rest after the last turn
    // included.
    for (auto angle = angles.rbegin(); angle != angles.rend(); ++angle)
        turns.push_back(TurnTo(turning, *angle, seconds).With(Ease::InOut).After(turns.empty() ? 0 : seconds));
    Sequence(turns);
    return seconds * 2 * float(angles.size());
}

void Game24Board::TurnBack()
{
    HOTFIX();
    TurnTo(turning, 0, 0.45f).With(Ease::InOut);
}

void Game24Board::Reveal(int cell)
{
    HOTFIX(cell);
    const Ref<Object> icon = cells.at(cell)->Child("Icon");
    // A cell that got no sprite stays blank, so callers may reveal empty cells too.
    icon->SetActive(bool(icon->Find<Picture>()->GetSprite()));
}
