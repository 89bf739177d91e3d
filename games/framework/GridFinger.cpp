#include "games/framework/GridFinger.h"
#include "stage/HotFix.h"
#include <cmath>

COMPONENT(GridFinger, Component)

void GridFinger::Created()
{
    const Ref<Touch> touch = Touch::On(object);
    touch->onPress.Add<&GridFinger::OnPress>(this);
    touch->onDrag.Add<&GridFinger::OnDrag>(this);
    touch->onRelease.Add<&GridFinger::OnRelease>(this);
}

void GridFinger::SetOpen(bool value)
{
    HOTFIX(value);
    isOpen = value;
    if (!isOpen && light)
        light->SetActive(false);
}

int GridFinger::Rows() const
{
    const int columns = Find<Grid>()->columns;
    return (object->ChildCount() + columns - 1) / columns;
}

Vec2 GridFinger::InCells(Vec2 canvas) const
{
    const Ref<Grid> grid = Find<Grid>();
    const Vec2 step = grid->cell + grid->spacing, fromMiddle = object->OnPlane(canvas) - object->Area().Centre();
    return { float(grid->columns) / 2 + fromMiddle.x / step.x, float(Rows()) / 2 - fromMiddle.y / step.y };
}

int GridFinger::CellAt(Vec2 cells) const
{
    const int row = int(std::floor(cells.y)), column = int(std::floor(cells.x)), columns = Find<Grid>()->columns;
    const bool isThere = row >= 0 && row < Rows() && column >= 0 && column < columns;
    return isThere ? row * columns + column : none;
}

void GridFinger::OnPress(const TouchEvent& touch)
{
    const int cell = CellAt(InCells(touch.at));
    if (holder != none || cell == none)
        return;
    holder = touch.finger;
    finger = InCells(touch.at);
    reached = cell;
    if (!isOpen)
        return;
    if (light) {
        light->SetWorldAt(object->ChildAt(reached).WorldAt());
        light->SetActive(true);
    }
    onDown(reached);
}

void GridFinger::OnDrag(const TouchEvent& touch)
{
    if (!isOpen || touch.finger != holder)
        return;
    if (light)
        light->SetWorldAt({ touch.at.x, touch.at.y, 0 });
    const Vec2 from = std::exchange(finger, InCells(touch.at)), way = finger - from;
    if (inner < 1)
        return PassMiddles(from, way);
    const Vec2 wall { std::floor(std::max(from.x, finger.x)), std::floor(std::max(from.y, finger.y)) };
    const bool isCorner = std::floor(from.x) != std::floor(finger.x) && std::floor(from.y) != std::floor(finger.y);
    if (isCorner) // It also passes one of the two cells beside the corner.
        Reach(CellAt((wall.x - from.x) / way.x < (wall.y - from.y) / way.y ? Vec2 { finger.x, from.y }
                                                                           : Vec2 { from.x, finger.y }));
    Reach(CellAt(finger));
}

void GridFinger::PassMiddles(Vec2 from, Vec2 way)
{
    const int steps = 1 + int(way.Length() * 8);
    for (int i = 1; i <= steps; ++i) {
        const Vec2 at = from + way * (float(i) / float(steps));
        const Vec2 off { std::abs(at.x - std::floor(at.x) - 0.5f), std::abs(at.y - std::floor(at.y) - 0.5f) };
        if (std::max(off.x, off.y) <= inner / 2)
            Reach(CellAt(at));
    }
}

void GridFinger::Reach(int cell)
{
    if (std::exchange(reached, cell) != cell && cell != none)
        onEnter(cell);
}

void GridFinger::OnRelease(const TouchEvent& touch)
{
    if (touch.finger != holder)
        return;
    holder = none;
    if (!isOpen)
        return;
    if (light)
        light->SetActive(false);
    onUp();
}
