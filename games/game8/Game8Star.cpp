#include "games/game8/Game8Star.h"
#include "framework/UIUtils.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Tween.h"

COMPONENT(Game8Star, Component)

void Game8Star::Go(Ref<Object> tile)
{
    HOTFIX(tile);
    if (!tile)
        return;
    const Rect area = tile->Area();
    object->SetWorldAt(
        tile->ToWorld({ Random::Between(area.min.x, area.max.x), Random::Between(area.min.y, area.max.y), 0 }));
    constexpr float reach = 50, seconds = 0.4f;
    const Vec3 there = object->WorldAt();
    const Vec2 way = UIUtils::AngleToVector2D(Random::Between(0.f, 360.f)) * reach * std::sqrt(Random::Unit());
    MoveWorldTo(this, there + Vec3 { way.x, way.y, 0 }, seconds).With(Ease::Linear).Then(this, [this] {
        onGone(this);
    });
}
