#include "for-modules/MainColorSelectableSubscriber.h"
#include "stage/Control.h"
#include "stage/HotFix.h"

COMPONENT(MainColorSelectableSubscriber, MainColorSubscriber)

void MainColorSelectableSubscriber::SetColor(Color main)
{
    HOTFIX(main);
    constexpr float darker = 0.8f;
    const Ref<Control> control = Find<Control>();
    const Ref<Picture> picture = Find<Picture>();
    const auto tint = [&](Color& color, float part) {
        color = { main.r * part, main.g * part, main.b * part, color.a };
    };
    Color normal = picture->color;
    tint(normal, 1);
    picture->SetColor(normal);
    tint(*static_cast<Color*>(control->Info().FindField("pressedColor")->In(control.Get())), darker);
    control->Changed();
}
