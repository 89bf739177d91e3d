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
}

Ref<CommonAnimationNew> Game1Item::Reaction(size_t index) const
{
    return iconContainer->FindAll<CommonAnimationNew>().at(index);
}

void Game1Item::Update()
{
    if (!IsOpeningShowOver || RotateType == Game1ItemRotateType::None)
        return;
    constexpr float perSecond = 150;
    const float way = RotateType == Game1ItemRotateType::Clockwise ? -perSecond : perSecond;
    icon->object->SetAngle(icon->object->Angles().z + way * Clock::step);
}
