/*
 * Shows one of a dot's two pictures, never both.
 */
#include "games/framework/GameLvIndex.h"

COMPONENT(GameLvIndex, Component)

void GameLvIndex::SetSelect(bool value)
{
    HOTFIX(value);
    isSelect = value;
    select->SetActive(value);
    select2->SetActive(!value);
}
