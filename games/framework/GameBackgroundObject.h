#pragma once
#include "stage/Object.h"

enum class GameBackgroundObjectMoveType { Still, LeftRight, UpDown, Freedom };
CHOICES(GameBackgroundObjectMoveType, Still, LeftRight, UpDown, Freedom)

// A cloud or a firefly behind a game: it drifts across the screen and comes in again on the other side, or wanders.
//
//     Cloud  size=240,120  Picture sprite=…/cloud  GameBackgroundObject gameBackgroundObjectMoveType=LeftRight speed=40
class GameBackgroundObject : public Component {
public:
    FIELDS(gameBackgroundObjectMoveType, speed, speedAllowedRandomDelta, rotateSpeed)
    METHODS(Speed, SetSpeed, RotateSpeed, SetRotateSpeed, GetTargetLocalPosition)
    STATE(rawSpeed, size, targetLocalPosition, canvasRect)

    float Speed() const { return speed; }
    void SetSpeed(float value); // about this fast
    float RotateSpeed() const { return rotateSpeed; }
    void SetRotateSpeed(float value);

    void Created() override;
    void Started() override;
    void Update() override;

    GameBackgroundObjectMoveType gameBackgroundObjectMoveType = GameBackgroundObjectMoveType::Still;

private:
    float RandomSpeed() const;
    float Drift(float at, float least, float most, float size); // the new place on its axis
    void Wander();
    Vec2 GetTargetLocalPosition() const;

    float speed = 0; // points in a second; below 0: left or down
    float speedAllowedRandomDelta = 0;
    float rotateSpeed = 0; // degrees in a frame, for those that wander
    float rawSpeed = 0;    // without chance
    Vec2 size, targetLocalPosition;
    Rect canvasRect;
};
