#include "games/fireflies/Firefly.h"
#include "stage/Sound.h"
#include "stage/Tween.h"

COMPONENT(Firefly, Component)

void Firefly::WakeUp()
{
    PlaySound("firefly_chime", { .pitch = note });
    body->SetSprite(awake);
    FadeTo(glow, 1, 0.15f);
    ScaleTo(body, 1, 0.36f).From(0.8f).With(Ease::Pop);
}

void Firefly::FallAsleep()
{
    body->SetSprite(asleep);
    FadeTo(glow, 0, 0.3f);
}

void Firefly::ShakeHead()
{
    PlaySound("firefly_hum");
    Sequence(MoveTo(body, { -14, 0 }, 0.05f), MoveTo(body, { 14, 0 }, 0.1f), MoveTo(body, { 0, 0 }, 0.05f)).Repeat(2);
}
