#pragma once
#include "stage/HotFix.h"
#include "widgets/CommonAnimation.h"
#include "widgets/CommonAnimationNew.h"

// What drifts and swims behind a page

// Five groups of four bubbles; in each, one after the other fades in and rises.
class bubble : public Component {
public:
    FIELDS(caS1, caS2, caS3, caS4, caS5)
    METHODS(Rise)
    void Enabled() override;

private:
    Routine Rise(std::vector<Ref<CommonAnimationNew>> group);
    std::vector<Ref<CommonAnimationNew>> caS1, caS2, caS3, caS4, caS5;
};

// Swims between two places, now slower, now quicker, and turns at each end.
class FishAnim : public Component {
public:
    FIELDS(startPos, endPos, isLoop, isPingPong, time)
    METHODS(Play)
    STATE(routine)
    void Play();
    void Enabled() override { Play(); }

    Vec2 startPos, endPos; // in the world
    bool isLoop = true, isPingPong = true;

private:
    Routine Swim();
    RoutineRef routine;
    float time = 0; // 0 … 1 of the way
};

// Plays when the figure that wears this suit is tapped.
class SuitsPlay : public Component {
public:
    FIELDS(clickAnim)
    METHODS(AnimPlay)
    void AnimPlay();

private:
    Ref<CommonAnimation> clickAnim;
};
