#pragma once
#include "stage/Tween.h"

enum class NodeSwitchAnimationType { None, MoveFromLeft, MoveFromDown, MoveFromRight, Zoom, FadeInOrOut };
CHOICES(NodeSwitchAnimationType, None, MoveFromLeft, MoveFromDown, MoveFromRight, Zoom, FadeInOrOut)

// How a node or pop-up comes and goes.
class UISwitchAnimation : public Component {
public:
    FIELDS(enterAnimationType, enterAnimationTime, exitAnimationType, exitAnimationTime)
    METHODS(PlayEnterAnimation, PlayExitAnimation, Show, Hide, ValidEnterAnimation, ValidExitAnimation,
        SetSwitchAnimation, SetMoveAnimation, isSwitchAnimPlaying)
    STATE(motion)

    // False, and the callback is not called, while one is playing. Without an animation it is called at once.
    bool PlayEnterAnimation(std::function<void()> done);
    bool PlayExitAnimation(std::function<void()> done);
    void Show(); // its object
    bool Hide(); // when it has gone; whether it was there
    bool ValidEnterAnimation() const { return IsValid(enterAnimationType, enterAnimationTime); }
    bool ValidExitAnimation() const { return IsValid(exitAnimationType, exitAnimationTime); }
    // Once, whatever it does otherwise; what is playing goes to its end first.
    void SetSwitchAnimation(NodeSwitchAnimationType type, bool isEnter, std::function<void()> done);
    void SetMoveAnimation(std::function<void()> done, bool isEnter, Vec3 target); // comes from there, or goes there

    void Disabled() override { isSwitchAnimPlaying = false; } // Shown again, it can play at once.

    NodeSwitchAnimationType enterAnimationType = NodeSwitchAnimationType::None;
    NodeSwitchAnimationType exitAnimationType = NodeSwitchAnimationType::None;
    float enterAnimationTime = 1, exitAnimationTime = 1;
    bool isSwitchAnimPlaying = false;

private:
    static bool IsValid(NodeSwitchAnimationType type, float time)
    {
        return type != NodeSwitchAnimationType::None && time > 0;
    }
    void Play(bool isEnter, std::function<void()> done, const std::function<Tween(float time)>& begin);
    Tween motion;
};
