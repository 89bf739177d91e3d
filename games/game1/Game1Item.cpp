/*
 * Runs one tile of the board. Show stores the look, Update turns the picture once the opening
 * animation has set IsOpeningShowOver, and HopTo stops that turning before it moves the picture
 * out of the tile. A tap is passed on with the tile itself, so the listener decides what it means.
 */
#include "games/game1/Game1Item.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Tween.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game1Item, Component)

void Game1Item::Created()
{
    openingShowCA->lastEndAction.Add(this, [this] { IsOpeningShowOver = true; });
    UiEventListener::Get(object)->onClick.Add(this, [this](Ref<Object>) { onTapped(this); });
}

void Game1Item::Show(Color color, Sprite texture, Game1ItemRotateType turn)
{
    HOTFIX(color, texture, turn);
    RotateType = turn;
    icon->SetColor(color);
    icon->SetSprite(std::move(texture));
    constexpr float most = 350;
    const Vec2 room = icon->object->Area().Size();
    // Only what exceeds 350 is taken off, each axis for itself: an area of 400 by 300 loses 50 in
    // width and nothing in height.
    icon->object->SetSize(icon->object->Size() - Vec2 { std::max(room.x - most, 0.f), std::max(room.y - most, 0.f) });
}

void Game1Item::Update()
{
    HOTFIX();
    if (!IsOpeningShowOver || RotateType == Game1ItemRotateType::None)
        return;
    constexpr float perSecond = 150;
    const float way = RotateType == Game1ItemRotateType::Clockwise ? -perSecond : perSecond;
    icon->object->SetAngle(icon->object->Angles().z + way * Clock::step);
}

Ref<Object> Game1Item::HopTo(Ref<Object> friendly)
{
    HOTFIX(friendly);
    constexpr float seconds = 0.7f, small = 0.5f;
    constexpr Vec2 hop { 60, 190 }, arms { 30, -110 }, middle { 0.5f, 0.5f };
    const Ref<Object> picture = icon->object;
    const Vec2 size = picture->Area().Size();
    const Vec3 from = picture->WorldAt();
    // Update would otherwise keep adding to the angle that TurnTo brings to 0.
    RotateType = Game1ItemRotateType::None;
    picture->SetParent(friendly->Parent(), true); // in front of the other tiles
    picture->SetAnchors(middle, middle);
    picture->SetSize(size);
    picture->SetWorldAt(from);
    const Vec2 to = friendly->At() + arms;
    Together(MoveAlong(picture, { picture->At() + hop, (picture->At() + to) / 2 + hop, to }, seconds),
        ScaleTo(picture, small, seconds), TurnTo(picture, 0, seconds));
    return picture;
}
