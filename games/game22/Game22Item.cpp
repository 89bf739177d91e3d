#include "games/game22/Game22Item.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game22Item, Component)

void Game22Item::SetBomb(bool isShown)
{
    bomb->SetActive(isShown);
    bomb->SetWorldAngles({});
    awake->SetActive(false);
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
