#include "games/framework/GameBackgroundObject.h"
#include "stage/Clock.h"
#include "stage/HotFix.h"
#include "stage/Random.h"
#include "stage/Scene.h"
#include <numbers>

COMPONENT(GameBackgroundObject, Component)

float GameBackgroundObject::RandomSpeed() const
{
    return rawSpeed + speedAllowedRandomDelta * Random::Between(-1.f, 1.f);
}

void GameBackgroundObject::SetSpeed(float value)
{
    HOTFIX(value);
    rawSpeed = gameBackgroundObjectMoveType == GameBackgroundObjectMoveType::Freedom ? std::abs(value) : value;
    speed = RandomSpeed();
}

void GameBackgroundObject::SetRotateSpeed(float value)
{
    HOTFIX(value);
    rotateSpeed = std::abs(value);
}

Vec2 GameBackgroundObject::GetTargetLocalPosition() const { return canvasRect.At({ Random::Unit(), Random::Unit() }); }

void GameBackgroundObject::Created()
{
    SetSpeed(speed);
    speedAllowedRandomDelta = std::max(rawSpeed * 0.25f, speedAllowedRandomDelta); // for all later speeds
}

void GameBackgroundObject::Started()
{
    HOTFIX();
    size = object->Area().Size();
    canvasRect = Scene::Root()->Area();
    targetLocalPosition = GetTargetLocalPosition();
}

void GameBackgroundObject::Update()
{
    HOTFIX();
    const Vec3 way =
        gameBackgroundObjectMoveType == GameBackgroundObjectMoveType::LeftRight ? Vec3 { 1, 0 } : Vec3 { 0, 1 };
    switch (gameBackgroundObjectMoveType) {
    case GameBackgroundObjectMoveType::Still:
        return;
    case GameBackgroundObjectMoveType::Freedom:
        return Wander();
    case GameBackgroundObjectMoveType::LeftRight:
    case GameBackgroundObjectMoveType::UpDown:
        object->SetWorldAt(object->WorldAt() + way * (speed * Clock::step));
    }
    Vec3 at = object->LocalAt();
    if (way.x > 0)
        at.x = Drift(at.x, canvasRect.min.x, canvasRect.max.x, size.x);
    else
        at.y = Drift(at.y, canvasRect.min.y, canvasRect.max.y, size.y);
    object->SetLocalAt(at);
}

float GameBackgroundObject::Drift(float at, float least, float most, float size)
{
    const float before = least - size / 2, behind = most + size / 2;
    const bool isOut = speed > 0 ? at > behind : speed < 0 && at < before;
    if (!isOut)
        return at;
    const float otherSide = speed > 0 ? before : behind;
    speed = RandomSpeed();
    return otherSide;
}

void GameBackgroundObject::Wander()
{
    const Vec2 at = object->LocalAt().Flat(), way = targetLocalPosition - at;
    const float step = speed * Clock::step, distance = way.Length();
    if (distance <= step) {
        targetLocalPosition = GetTargetLocalPosition();
        return SetSpeed(RandomSpeed());
    }
    object->SetLocalAt(at + way * (step / distance));

    const float wanted = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90; // Its head is at the top.
    const float turn = std::remainder(wanted - object->Angles().z, 360.f), most = std::abs(rotateSpeed);
    object->SetAngle(object->Angles().z + std::clamp(turn, -most, most));
}
