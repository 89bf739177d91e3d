/*
 * Changes how one cell looks: some methods swap its tile or its bomb, others play a short tween on
 * it. SetBomb also puts a woken bomb away, so it undoes that part of SetWrongStatu.
 */
#include "games/game22/Game22Item.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game22Item, Component)

void Game22Item::SetBomb(bool isShown)
{
    HOTFIX(isShown);
    bomb->SetActive(isShown);
    // World angles are used because local ones would lean with a turned board.
    bomb->SetWorldAngles({});
    awake->SetActive(false);
}

void Game22Item::SetNormalStatu()
{
    HOTFIX();
    Show(normal);
}

void Game22Item::SetSelectStatu()
{
    HOTFIX();
    Show(select);
}

void Game22Item::SetWrongStatu()
{
    HOTFIX();
    Show(wrong);
    bomb->SetActive(false);
    awake->SetActive(true);
    awake->SetWorldAngles({});
    ScaleTo(awake, 1, 0.3f).From(0.7f).With(Ease::Pop);
}

void Game22Item::SetResultWrong()
{
    HOTFIX();
    End->SetActive(false);
    Show(resulRight);
    ScaleTo(plate, 1, 0.4f).From(0.7f).With(Ease::Pop);
}

void Game22Item::OnShank()
{
    HOTFIX();
    flash->SetActive(true);
    FadeTo(flash, 0, 0.35f).From(0.9f);
}

void Game22Item::Stir()
{
    HOTFIX();
    constexpr float step = 0.12f;
    // On a turned board the bomb's own angles need not be zero, so each lean is added to those it
    // has now, and the last one returns to them.
    const Vec3 upright = bomb->Angles();
    const auto lean = [&](float angle, float wide) {
        return Together(TurnTo(bomb, upright + Vec3 { 0, 0, angle }, step), ScaleTo(bomb, wide, step));
    };
    Sequence(lean(14, 1.12f), lean(-12, 1.12f), lean(0, 1));
}
