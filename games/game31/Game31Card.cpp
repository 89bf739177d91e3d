#include "games/game31/Game31Card.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game31Card, Component)

void Game31Card::Setup(const Game31CardModel& model, const Game31Group& group)
{
    HOTFIX(model, group);
    CardName = model.CardName;
    backOuter->SetColor(group.Color2);
    backInner->SetColor(group.Color1);
    backGroupName->SetColor(group.Color3);
    backGroupName->SetText(group.Name);
    foreOuter->SetColor(group.Color1);
    foreCardName->SetColor(group.Color1);
    foreCardName->SetText(CardName);
    foreIcon->SetSprite(Sprite("Game/SingleGame/SingleGame31/Sprite/DefaultLoad/game31_" + CardName));
}

Routine Game31Card::Flip(bool toFore)
{
    HOTFIX_ROUTINE(toFore);
    constexpr float half = 0.1f;
    isOpen = toFore;
    const Ref<Object> from = toFore ? backSide : foreSide, to = toFore ? foreSide : backSide;
    WAIT(ScaleTo(from, { 0, 1, 1 }, half).With(Ease::Linear));
    from->SetActive(false);
    to->SetActive(true);
    WAIT(ScaleTo(to, 1, half).From(Vec3 { 0, 1, 1 }).With(Ease::Linear));
}
