#include "games/game37/Game37Hint.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include <algorithm>

COMPONENT(Game37Hint, Component)

Game37Hint::Way Game37Hint::Find() const { return !Input::HasTilt() ? Keys : isFlat ? Tray : Phone; }

Game37Hint::Way Game37Hint::Show(bool flat)
{
    HOTFIX(flat);
    isFlat = flat;
    way = Find();
    phone->SetActive(way == Phone);
    tray->SetActive(way == Tray);
    keys->SetActive(way == Keys);
    return way;
}

Vec2 Game37Hint::Tilted() const
{
    HOTFIX();
    return Input::Tilted().Flat() + pushed;
}

void Game37Hint::Update()
{
    HOTFIX();
    constexpr float strong = 0.7f, pressed = 0.94f; // as strong as a keyboard's
    constexpr Vec2 ways[] = { { 0, 1 }, { 1, 0 }, { 0, -1 }, { -1, 0 } };
    Input::Tilted(); // It is measured from now on, so that it soon turns out whether it comes.
    if (way != Find())
        onChanged(Show(isFlat));
    pushed = {};
    for (size_t i = 0; i < arrows.size(); ++i) {
        // A thumb may slide from one to the other.
        const bool isHeld = std::ranges::any_of(Input::Fingers(),
            [&](const Input::Held& finger) { return !finger.isLifted && Input::ObjectAt(finger.at) == arrows[i]; });
        arrows[i]->SetScale(isHeld ? pressed : 1);
        if (isHeld)
            pushed = pushed + ways[i] * strong;
    }
}
