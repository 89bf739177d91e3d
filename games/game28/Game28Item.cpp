#include "games/game28/Game28Item.h"
#include "framework/AudioManager.h"
#include "games/framework/MapFlip.h"

COMPONENT(Game28Item, Component)

void Game28Item::SetTexture(Sprite texture)
{
    HOTFIX(texture);
    icon->SetSprite(std::move(texture));
}

void Game28Item::Show(bool isFace)
{
    HOTFIX(isFace);
    obverse->object->SetActive(isFace);
    reverse->object->SetActive(!isFace);
}

void Game28Item::Flip(bool isFace, float seconds, std::function<void()> onEnd)
{
    AudioManager::Instance()->PlayBeside("GameEnterOrExit");
    FlipCard(
        this, [this, isFace] { Show(isFace); }, seconds)
        .Then(this, std::move(onEnd));
}

void Game28Item::FlipToObverse(float seconds, std::function<void()> onEnd)
{
    HOTFIX(seconds, onEnd);
    Flip(true, seconds, std::move(onEnd));
}

void Game28Item::FlipToReverse(float seconds, std::function<void()> onEnd)
{
    HOTFIX(seconds, onEnd);
    Flip(false, seconds, std::move(onEnd));
}

void Game28Item::SetDropped()
{
    HOTFIX();
    const Color occupied { 0.72f, 0.72f, 0.9f };
    TintTo(reverse, occupied, 0.3f);
}

void Game28Item::Refuse()
{
    HOTFIX();
    AudioManager::Instance()->PlayBeside("GameWrong3");
    invalidIcon->SetActive(false);
    invalidIcon->SetActive(true);
}

void Game28Item::Reveal(bool isRight, float seconds)
{
    HOTFIX(isRight, seconds);
    (isRight ? correctIcon : incorrectIcon)->SetActive(true);
    FlipToObverse(seconds);
}
