#include "games/game11/Game11Item.h"
#include "stage/HotFix.h"
#include "stage/Object.h"

COMPONENT(Game11Item, Component)

void Game11Item::Init(int number, bool isFirst)
{
    HOTFIX(number, isFirst);
    for (const Ref<Label>& text : { normalNumtext, rightNumText })
        text->SetText(std::to_string(number));
    firstTagImg->SetActive(isFirst);
    normal->SetActive(true);
    right->SetActive(false);
}

void Game11Item::SetRightEffect()
{
    HOTFIX();
    normal->SetActive(false);
    right->SetActive(true);
}
