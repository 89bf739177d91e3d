#pragma once
#include "widgets/TrackPlayer.h"

// The simpler keyframe animation: one list of keys for each property, all played at once.
//
//     Finger  CommonAnimation point=yes pointList="0,0 0,-30 0,0" pointTime=0.8 isLoop=yes isAutoPlay=yes
//
// A list plays when it has more than two keys, or two that differ. Played again, a property begins anew.
class CommonAnimation : public TrackPlayer {
public:
    FIELDS(pointList, angleList, scaleList, colorList, alphaList, sizeList, fillAmountList, pointDelayTime,
        angleDelayTime, scaleDelayTime, colorDelayTime, alphaDelayTime, sizeDelayTime, fillAmountDelayTime, pointTime,
        angleTime, scaleTime, colorTime, alphaTime, sizeTime, fillAmountTime, caSpace, ease)
    METHODS(Play, PlayPoint, PlayAngle, PlayScale, PlayColor, PlayAlpha, PlaySize, PlayFillAmount, Clear,
        pointEndAction, angleEndAction, scaleEndAction, colorEndAction, alphaEndAction, sizeEndAction,
        fillAmountEndAction)
    STATE(ownGroup, animationNum, currentFisishNum)

    enum class AnimationType { Point = 1, Angle, Scale, Color, Alpha, Size, FillAmount };

    Event<> pointEndAction, angleEndAction, scaleEndAction, colorEndAction, alphaEndAction, sizeEndAction,
        fillAmountEndAction;
    std::vector<Vec3> pointList, angleList, scaleList;
    std::vector<Color> colorList;
    std::vector<float> alphaList;
    std::vector<Vec2> sizeList;
    std::vector<float> fillAmountList;
    // In real time; in a loop before each pass
    float pointDelayTime = 0, angleDelayTime = 0, scaleDelayTime = 0, colorDelayTime = 0, alphaDelayTime = 0,
          sizeDelayTime = 0, fillAmountDelayTime = 0;
    float pointTime = 1, angleTime = 1, scaleTime = 1, colorTime = 1, alphaTime = 1, sizeTime = 1, fillAmountTime = 1;
    CASpace caSpace = CASpace::TransformSelf;
    Ease ease = Ease::Linear; // between two keys

    void Play();
    void PlayPoint();
    void PlayAngle();
    void PlayScale();
    void PlayColor();
    void PlayAlpha();
    void PlaySize();
    void PlayFillAmount();

    void Init(); // puts what is switched on to where it begins
    void Init(AnimationType type);
    void Stop() override; // back to where it began
    void Clear();         // Times are 0 then: set them, too.

    void Enabled() override;
    void Disabled() override;

private:
    struct Property;
    Property Of(AnimationType type);
    void Begin(AnimationType type, bool isFirst = true);

    int animationNum = 0, currentFisishNum = 0; // of the last play: how many properties move, and are there already
    Ref<Group> ownGroup;                        // added to fade the object; it stays
};
