#pragma once
#include "stage/Object.h"

namespace Util::EngineUtils {
std::string FullHierarchy(Ref<Object> node); // "Page/Sheet/Title"
Vec2 RectTransformStates(Ref<Object> node);  // its size in the world

// Turn an object by at most so many degrees a second. 3D: its z axis points at the target; UI: its y axis does.
void LookTowards3D(Ref<Object> node, Vec3 target, Vec3 up, float degreesPerSecond);
void LookAway3D(Ref<Object> node, Vec3 target, Vec3 up, float degreesPerSecond);
void LookTowardsUI(Ref<Object> node, Vec3 target, float degreesPerSecond);
void LookAwayUI(Ref<Object> node, Vec3 target, float degreesPerSecond);

// Lines to find a mistake with; they go after `duration` seconds.
void DrawPoint(Vec3 point, Color color, float boundSize, float duration); // a square around it
void DrawX(float x, Color color, float duration);                         // through the whole screen
void DrawY(float y, Color color, float duration);
}
