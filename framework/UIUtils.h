#pragma once
#include "stage/Object.h"
#include "stage/Sprite.h"

class Picture;

// Small chores of every screen. The delayed actions belong to the app's root: they come also when the screen that
// asked for them is gone. A delay of 0 acts at once.
namespace UIUtils {
RoutineRef DelayExecuteAction(float delayTime, std::function<void()> action);            // real time
RoutineRef DelayExecuteActionNonRealtime(float delayTime, std::function<void()> action); // stands still while paused
RoutineRef DelayExecuteActionForFrame(int frameCount, std::function<void()> action);
// Hides or destroys it after a while, fading if wanted.
void DelayDesOrDisObject(
    Ref<Object> object, float delay, bool isDestroy, bool isFadeOut, std::function<void()> action = nullptr);

Ref<Object> CreateSceneObject(Ref<Object> parent, std::string_view name, Vec3 localAt = {}, Vec3 angles = {});
template <class T> Ref<T> CreateSceneObject(
    Ref<Object> parent, std::string_view name = infoOf<T>.name, Vec3 localAt = {}, Vec3 angles = {})
{
    return CreateSceneObject(parent, name, localAt, angles)->template Add<T>();
}
void OnClick(Ref<Object> button, std::function<void()> deed); // in place of an earlier one, with the sound of buttons
void RegisterButton(std::string_view childPath, std::function<void()> action, Ref<Object> parent);
template <class T> Ref<T> GetOrAddComponent(Ref<Object> object)
{
    const Ref<T> there = object->Find<T>();
    return there ? there : object->Add<T>();
}
Ref<Picture> AddImage(Ref<Object> object, Sprite sprite); // in its own size, and shown

// Above everything else for a while, as what a guide points at; where it stands in the tree does not change. Of several
// the one with the higher order lies above.
void AttachCanvas(Ref<Object> object, int order);
void DetachCanvas(Ref<Object> object);

void DestroyChildren(Ref<Object> object);
void SetAllChildrenActive(Ref<Object> object, bool isActive);

Vec2 AngleToVector2D(float degrees);
std::string GetTimeStrToMS(int seconds);                 // 75: "01:15"
std::string GetTimeStrToMS2(int seconds);                // "01分15秒"
std::array<std::string, 2> GetTimeStrToMS3(int seconds); // "01", "15"
std::string GetTimeStrToHMS(int seconds);                // 3661: "01:01:01"
}
