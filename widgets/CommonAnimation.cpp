/*
 * Plays one list of keys for each property that is switched on. Of() gathers a property's switch,
 * times and end event together with a new track, Begin() completes that track with the component's
 * settings, and Run() takes it over. Play() begins all the properties together, PlayPoint() and
 * its like a single one. The address of a property's end event names its runs, and with it Stop()
 * and Disabled() ask HasRuns() what is still moving.
 */
#include "widgets/CommonAnimation.h"
#include "stage/HotFix.h"

COMPONENT(CommonAnimation, TrackPlayer)

static constexpr CommonAnimation::AnimationType allTypes[] { CommonAnimation::AnimationType::Point,
    CommonAnimation::AnimationType::Angle, CommonAnimation::AnimationType::Scale, CommonAnimation::AnimationType::Color,
    CommonAnimation::AnimationType::Alpha, CommonAnimation::AnimationType::Size,
    CommonAnimation::AnimationType::FillAmount };

// The references lead to the component's own fields, so what Clear() writes through them changes
// the component. The track is separate and holds a copy of the keys.
struct CommonAnimation::Property {
    bool& isOn;
    float &delay, &time;
    Event<>& endAction;
    Track track; // with its keys
};

template <class T> static std::shared_ptr<T> TrackOf(const auto& keys)
{
    const auto track = std::make_shared<T>();
    track->Keys() = keys;
    return track;
}

// Builds a new track at each call, so what is set on it counts for that track alone, and a later
// change of a list does not reach a track made before.
CommonAnimation::Property CommonAnimation::Of(AnimationType type)
{
    switch (type) {
    case AnimationType::Point: {
        const auto track = TrackOf<CommonAnimationPoint>(pointList);
        track->caSpace = caSpace;
        return { point, pointDelayTime, pointTime, pointEndAction, track };
    }
    case AnimationType::Angle:
        return { angle, angleDelayTime, angleTime, angleEndAction, TrackOf<CommonAnimationAngle>(angleList) };
    case AnimationType::Scale:
        return { scale, scaleDelayTime, scaleTime, scaleEndAction, TrackOf<CommonAnimationScale>(scaleList) };
    case AnimationType::Color:
        return { color, colorDelayTime, colorTime, colorEndAction, TrackOf<CommonAnimationColor>(colorList) };
    case AnimationType::Alpha:
        return { alpha, alphaDelayTime, alphaTime, alphaEndAction, TrackOf<CommonAnimationAlpha>(alphaList) };
    case AnimationType::Size:
        return { size, sizeDelayTime, sizeTime, sizeEndAction, TrackOf<CommonAnimationSize>(sizeList) };
    default:
        return { fillAmount, fillAmountDelayTime, fillAmountTime, fillAmountEndAction,
            TrackOf<CommonAnimationFillAmount>(fillAmountList) };
    }
}

void CommonAnimation::Play()
{
    HOTFIX();
    // The Stop() of this class would first put the moving properties back to where they begin;
    // here they are only halted.
    TrackPlayer::Stop();
    for (const AnimationType type : allTypes)
        Begin(type, type == allTypes[0]);
}

void CommonAnimation::PlayPoint()
{
    HOTFIX();
    Begin(AnimationType::Point);
}

void CommonAnimation::PlayAngle()
{
    HOTFIX();
    Begin(AnimationType::Angle);
}

void CommonAnimation::PlayScale()
{
    HOTFIX();
    Begin(AnimationType::Scale);
}

void CommonAnimation::PlayColor()
{
    HOTFIX();
    Begin(AnimationType::Color);
}

void CommonAnimation::PlayAlpha()
{
    HOTFIX();
    Begin(AnimationType::Alpha);
}

void CommonAnimation::PlaySize()
{
    HOTFIX();
    Begin(AnimationType::Size);
}

void CommonAnimation::PlayFillAmount()
{
    HOTFIX();
    Begin(AnimationType::FillAmount);
}

void CommonAnimation::Begin(AnimationType type, bool isFirst)
{
    if (isFirst)
        animationNum = currentFisishNum = 0;
    const Property property = Of(type);
    std::vector<Track> tracks;
    // A property that is off, or whose keys do not differ, adds no track and is not counted in
    // animationNum.
    if (property.isOn && property.track->HasWay()) {
        CommonAnimationBase& track = *tracks.emplace_back(property.track);
        track.foward = isFoward;
        track.pingPong = isLoop && isPingPong;
        track.playTime = property.time;
        track.delayTime = property.delay;
        track.ease = ease;
        ++animationNum;
        // The event is held by reference: handlers added to it after the start are called too, and
        // none are left once Clear() has emptied it. In a loop neither the event nor the counter
        // is touched.
        track.endAction.Add(this, [&action = property.endAction, this] {
            if (isLoop)
                return;
            ++currentFisishNum;
            action();
        });
        // Added before the run, the group looks to the new alpha track like one that was there
        // already, so its TakeAway() leaves it on the object. ownGroup remembers it for
        // Disabled().
        if (type == AnimationType::Alpha && !Find<Group>())
            ownGroup = object->Add<Group>();
    }
    Run(std::move(tracks), true, &property.endAction);
}

void CommonAnimation::Init()
{
    for (const AnimationType type : allTypes)
        if (Of(type).isOn)
            Init(type);
}

void CommonAnimation::Init(AnimationType type)
{
    const Track track = Of(type).track;
    // The direction has to be set first, since the track's Init() shows the first key when it goes
    // forward and the last one otherwise.
    track->foward = isFoward;
    track->Init(object);
    isPause = false;
}

void CommonAnimation::Stop()
{
    HOTFIX();
    // The runs are asked for before TrackPlayer::Stop(), while they still tell which properties
    // have to go back.
    for (const AnimationType type : allTypes)
        if (HasRuns(&Of(type).endAction))
            Init(type);
    TrackPlayer::Stop();
}

void CommonAnimation::Clear()
{
    HOTFIX();
    for (const AnimationType type : allTypes) {
        const Property property = Of(type);
        property.isOn = false;
        // GetSpeed() divides by the time, so it needs a new one before the next play.
        property.delay = property.time = 0;
        property.endAction.Clear();
    }
    lastEndAction.Clear();
    pointList = angleList = scaleList = {};
    colorList = {};
    alphaList = fillAmountList = {};
    sizeList = {};
    isDisappear = isPause = isAutoPlay = isBackInit = isLoop = isPingPong = false;
    disType = DisappearType::Destroy;
    isFoward = true;
    caSpace = CASpace::TransformSelf;
    ease = Ease::Linear;
}

void CommonAnimation::Disabled()
{
    // Asked before TrackPlayer::Disabled(), which may end the fade. The group goes only if no run
    // is left afterwards, and only if this component added it.
    const bool wasFading = HasRuns(&alphaEndAction);
    TrackPlayer::Disabled();
    if (wasFading && !HasRuns() && ownGroup)
        ownGroup->Destroy(); // It would come back half transparent.
}

void CommonAnimation::Enabled()
{
    if (isAutoPlay)
        Play();
}
