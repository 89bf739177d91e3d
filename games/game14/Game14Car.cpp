/*
 * Keeps a car in one of two lanes: Take puts it there at once, SwitchLane lets it glide. lane
 * changes first and the tweens follow, so it names the new side while the car is still between
 * both.
 */
#include "games/game14/Game14Car.h"
#include "framework/AudioManager.h"
#include "stage/HotFix.h"

COMPONENT(Game14Car, Component)

float Game14Car::LaneAt(int which) const
{
    HOTFIX(which);
    const float width = road->Size().x / 2;
    // On a road 600 wide around 0 the lanes lie at -150 and 150.
    return road->At().x + width * (float(which) - 0.5f);
}

void Game14Car::Take(int which)
{
    HOTFIX(which);
    lane = which;
    moving.Stop();
    turning.Stop();
    object->SetAngle(0);
    object->SetAt({ LaneAt(lane), object->At().y });
}

void Game14Car::SwitchLane()
{
    HOTFIX();
    lane = 1 - lane;
    moving.Stop();
    turning.Stop();
    moving = MoveTo(this, { LaneAt(lane), object->At().y }, seconds).With(Ease::InOutSine);
    turning = Sequence(TurnTo(this, lane ? -tilt : tilt, seconds / 2), TurnTo(this, 0, seconds / 2));
    AudioManager::Instance()->PlayBeside("GameEnterOrExit");
}

void Game14Car::DriveIn(float time, float from)
{
    HOTFIX(time, from);
    const Vec2 to = object->At();
    MoveTo(this, to, time).From(Vec2 { to.x, from }).With(Ease::Linear);
}
