/*
 * Draws one card of the board and remembers which face it shows. Init deals it a friend and a
 * colour; Show sets the face together with its pictures, and TurnUp and Flip both go through it. A
 * tap is only handed up to the board's onTapped, so that the listener there decides whether the
 * card turns.
 */
#include "games/game13/Game13Item.h"
#include "games/game13/Game13MapManager.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"

COMPONENT(Game13Item, Component)

void Game13Item::Init(Game13Controller::Card card, int colorIndex)
{
    HOTFIX(card, colorIndex);
    isTarget = card.isTarget;
    ColorIndex = colorIndex;
    icon->SetSprite(icons.at(card.icon));
    Show(Game13Face::Normal);
}

void Game13Item::Click()
{
    HOTFIX();
    object->FindAbove<Game13MapManager>()->onTapped(this);
}

bool Game13Item::TurnUp()
{
    HOTFIX();
    // Only a Normal card can be turned up, so a second tap on it changes nothing and is not
    // counted again.
    if (face != Game13Face::Normal)
        return false;
    Show(isTarget ? Game13Face::Right : Game13Face::Wrong);
    return true;
}

void Game13Item::Flip(Game13Face to)
{
    HOTFIX(to);
    FlipCard(this, [this, to] { Show(to); });
}

void Game13Item::Show(Game13Face shown)
{
    HOTFIX(shown);
    face = shown;
    plate->SetSprite(face == Game13Face::Answer ? answer
            : face == Game13Face::Right         ? right
            : face == Game13Face::Wrong         ? wrong
                                                : normal.at(ColorIndex));
    icon->object->SetActive(face == Game13Face::Normal || face == Game13Face::Right);
    shine->SetActive(face == Game13Face::Answer);
    tick->SetActive(face == Game13Face::Right);
    if (face != Game13Face::Right)
        return;
    // However the board has turned, the tick stands upright in the upper right corner.
    const auto corners = object->Corners();
    // The largest x + y marks the upper right corner: of (-1,-1), (-1,1), (1,1) and (1,-1) it
    // picks (1,1).
    const Vec3 corner = *std::ranges::max_element(corners, {}, [](Vec3 at) { return at.x + at.y; });
    const Vec3 middle = object->WorldAt();
    constexpr float out = 0.79f;
    tick->SetWorldAt(middle + (corner - middle) * out);
    tick->SetWorldAngles({});
}
