/*
 * Gives a ring its number, width and colours, and makes it grow and cast a shadow while it is
 * lifted.
 */
#include "games/game20/Game20Ring.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game20Ring, Component)

void Game20Ring::Init(int number, float width, Color outerColor, Color innerColor)
{
    HOTFIX(number, width, outerColor, innerColor);
    object->name = "Ring" + std::to_string(number);
    // Only the width is set here; the board gives the height after Init.
    object->SetSize({ width, object->Size().y });
    outer->SetColor(outerColor);
    inner->SetColor(innerColor);
    value->SetText(std::to_string(number));
    object->SetActive(true);
}

void Game20Ring::Lift(bool isLifted)
{
    HOTFIX(isLifted);
    constexpr float lifted = 1.2f;
    shadow->SetActive(isLifted);
    ScaleTo(this, isLifted ? lifted : 1, 0.1f);
}
