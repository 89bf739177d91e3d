/*
 * Shows an animal that comes up on its pad and goes again. Come also sets the time of leaving, and
 * a later Leave replaces it. onGone then tells the owner.
 */
#include "games/game3/Game3Item.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/SequenceAnimation.h"

COMPONENT(Game3Item, Component)

void Game3Item::Come(Sprite animal, float stay)
{
    HOTFIX(animal, stay);
    icon->SetSprite(std::move(animal));
    icon->SetColor({});
    icon->object->SetActive(true);
    // onGone is called when the shrinking begins, so the next animal may come while the last one
    // still shrinks.
    Tween::StopAll(*icon->object);
    ScaleTo(icon, 1, 0.25f).From(0.f).With(Ease::Pop);
    Leave(stay);
}

void Game3Item::Leave(float after)
{
    HOTFIX(after);
    // The last call counts: a tapped animal needn't sit out its whole stay.
    Stop(leaving);
    leaving = After(after, [this] {
        ScaleTo(icon, 0, 0.2f).With(Ease::In).Then(this, [this] { icon->object->SetActive(false); });
        onGone();
    });
}

void Game3Item::Splash()
{
    HOTFIX();
    clickEffect->object->SetActive(false); // It begins anew,
    clickEffect->object->SetActive(true);
    clickEffect->Rewind(); // and not with the last picture of the splash before.
}

void Game3Item::Wake()
{
    HOTFIX();
    icon->SetColor({ 0.85f, 0.8f, 0.92f });
}
