/*
 * Shows one piece of money and moves it between the drawer and the counter. Init has to give it a
 * value before Show can colour it, and Show can then be called again whenever its place on the
 * counter changes.
 */
#include "games/game25/Game25Money.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

COMPONENT(Game25Money, Component)

void Game25Money::Init(int fen)
{
    HOTFIX(fen);
    // Without a look for this value it throws before anything has changed.
    if (!std::ranges::count(looks, fen, &Game25Look::value))
        throw std::invalid_argument("不能赋这个值");
    value = fen;
    const bool isCoin = value < 100;
    paperPart->SetActive(!isCoin);
    coinPart->SetActive(isCoin);
    // 50 fen read 0.5, and 500 fen read 5.
    for (const Ref<Label>& text : texts)
        text->SetText(isCoin ? fmt::format("{:.1f}", float(value) / 100) : std::to_string(value / 100));
    Show(false);
}

void Game25Money::Show(bool isSelected, Vec3 counter)
{
    HOTFIX(isSelected, counter);
    const auto look = std::ranges::find(looks, value, &Game25Look::value);
    if (look == looks.end())
        return; // It is worth nothing yet.
    constexpr float seconds = 0.25f, small = 0.36f;
    // Only a change of sides sets the time; a piece that just moves up on the counter stays open
    // to taps.
    if (std::exchange(selected, isSelected) != isSelected)
        movesUntil = Clock::now + double(seconds);
    place->SetActive(selected);
    // The counter is given in world space; the way back ends at the origin of its own parent.
    if (selected)
        MoveWorldTo(subContainer, counter, seconds).With(Ease::Out);
    else
        MoveTo(subContainer, {}, seconds).With(Ease::Out);
    ScaleTo(subContainer, selected ? small : 1, seconds);
    for (const Ref<Object>& border : borders)
        border->SetActive(selected);
    for (const Ref<Graphic>& graphic : lightGraphics)
        graphic->SetColor(selected ? look->selectedLight : look->light);
    for (const Ref<Graphic>& graphic : darkGraphics)
        graphic->SetColor(selected ? look->selectedDark : look->dark);
}

void Game25Money::Appear(bool isThere)
{
    HOTFIX(isThere);
    ScaleTo(this, isThere ? 1 : 0, 0.3f).With(isThere ? Ease::Pop : Ease::In);
}
