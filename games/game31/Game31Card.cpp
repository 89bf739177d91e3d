#include "games/game31/Game31Card.h"
#include "stage/HotFix.h"
#include "stage/Input.h"
#include "stage/Touch.h"
#include "stage/Tween.h"
#include <algorithm>

COMPONENT(Game31Card, Component)

void Game31Card::Created()
{
    Touch::On(object)->onClick.Add(this, [this](const TouchEvent& touch) {
        const auto cards = object->Parent()->FindAllBelow<Game31Card>();
        const auto first = std::ranges::find_if(Input::Fingers(), [&](const Input::Held& held) {
            return std::ranges::any_of(cards, [&](const Ref<Game31Card>& card) {
                return card->object->Area().Contains(card->object->OnPlane(held.at));
            });
        });
        if (first == Input::Fingers().end() || first->finger == touch.finger)
            onTapped();
    });
}

void Game31Card::Setup(const Game31CardModel& model, const Game31Group& group)
{
    HOTFIX(model, group);
    CardName = model.CardName;
    NormalSoundName = "game31_" + CardName + "_1";
    SpecialSoundName = "game31_" + CardName + "_2";
    backOuter->SetColor(group.Color2);
    backInner->SetColor(group.Color1);
    backGroupName->SetColor(group.Color3);
    backGroupName->SetText(group.Name);
    foreOuter->SetColor(group.Color1);
    foreCardName->SetColor(group.Color1);
    foreCardName->SetText(CardName);
    Changed();
}

void Game31Card::Changed()
{
    if (foreIcon && !CardName.empty())
        foreIcon->SetSprite(Sprite("Game/SingleGame/SingleGame31/Sprite/DefaultLoad/game31_" + CardName));
}

Routine Game31Card::Flip(bool toFore, Turned completed)
{
    HOTFIX_ROUTINE(toFore, completed);
    constexpr float half = 0.1f;
    isOpen = toFore;
    const Ref<Object> from = toFore ? backSide : foreSide, to = toFore ? foreSide : backSide;
    WAIT(ScaleTo(from, { 0, 1, 1 }, half).With(Ease::Linear));
    from->SetActive(false);
    to->SetActive(true);
    WAIT(ScaleTo(to, 1, half).From(Vec3 { 0, 1, 1 }).With(Ease::Linear));
    if (completed)
        completed(this);
}
