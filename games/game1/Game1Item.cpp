#include "games/game1/Game1Item.h"
#include "stage/Clock.h"
#include "widgets/UiEventListener.h"

COMPONENT(Game1Item, Component)

void Game1Item::Created()
{
    openingShowCA->lastEndAction.Add(this, [this] { IsOpeningShowOver = true; });
    UiEventListener::Get(object)->onClick.Add(this, [this](Ref<Object>) { onTapped(this); });
}

void Game1Item::Show(Color color, Sprite texture, Game1ItemRotateType turn)
{
    RotateType = turn;
    icon->SetColor(color);
    icon->SetSprite(std::move(texture));
    constexpr float most = 350;
    const Vec2 room = icon->object->Area().Size();
    icon->object->SetSize(icon->object->Size() - Vec2 { std::max(room.x - most, 0.f), std::max(room.y - most, 0.f) });
}

void Game1Item::Update()
{
    if (!IsOpeningShowOver || RotateType == Game1ItemRotateType::None)
        return;
    constexpr float perSecond = 150;
    const float way = RotateType == Game1ItemRotateType::Clockwise ? -perSecond : perSecond;
    icon->object->SetAngle(icon->object->Angles().z + way * Clock::step);
}
