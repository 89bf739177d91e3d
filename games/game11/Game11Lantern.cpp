#include "games/game11/Game11Lantern.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/CommonAnimationNew.h"

COMPONENT(Game11Lantern, Component)

constexpr float hidden = 0.4f; // So large, the light is still behind the lantern.

void Game11Lantern::Sleep()
{
    HOTFIX();
    Show(false);
    warmth->SetScale(hidden);
}

void Game11Lantern::Warm(float progress)
{
    HOTFIX(progress);
    ScaleTo(warmth, hidden + (1 - hidden) * progress, 0.4f);
}

void Game11Lantern::Wake()
{
    HOTFIX();
    Show(true);
}

void Game11Lantern::Show(bool isAwake)
{
    LightClose->SetActive(!isAwake);
    LightOpen->SetActive(isAwake);
}
