#pragma once
#include "widgets/TrackPlayer.h"

// The app's keyframe animation: for each kind of property a list of tracks, which are played one after another.
//
//     Star  size=120,120  CommonAnimationNew scale=yes isAutoPlay=yes
//       - scaleAnimationList  playTime=0.45 scaleList="0 1.1 1"
class CommonAnimationNew : public TrackPlayer {
public:
    FIELDS(pointAnimationList, angleAnimationList, scaleAnimationList, colorAnimationList, alphaAnimationList,
        sizeAnimationList, fillAmountAnimationList)
    METHODS(PlayAll, PlayPoint, PlayAngle, PlayScale, PlayColor, PlayAlpha, PlaySize, PlayFillAmount, Clear, Preset,
        PlayAllByAnimationType, PlayOneByAnimation)

    Tracks<CommonAnimationPoint> pointAnimationList;
    Tracks<CommonAnimationAngle> angleAnimationList;
    Tracks<CommonAnimationScale> scaleAnimationList;
    Tracks<CommonAnimationColor> colorAnimationList;
    Tracks<CommonAnimationAlpha> alphaAnimationList;
    Tracks<CommonAnimationSize> sizeAnimationList;
    Tracks<CommonAnimationFillAmount> fillAmountAnimationList;

    // Nothing happens for a kind that is switched off. −1: the whole list. What plays already goes on beside it.
    void PlayAll();
    Ref<CommonAnimationNew> PlayPoint(int index);
    Ref<CommonAnimationNew> PlayAngle(int index);
    Ref<CommonAnimationNew> PlayScale(int index);
    Ref<CommonAnimationNew> PlayColor(int index);
    Ref<CommonAnimationNew> PlayAlpha(int index);
    Ref<CommonAnimationNew> PlaySize(int index);
    Ref<CommonAnimationNew> PlayFillAmount(int index);
    Ref<CommonAnimationNew> PlayAllByAnimationType(std::vector<std::shared_ptr<CommonAnimationBase>> tracks);
    Ref<CommonAnimationNew> PlayOneByAnimation(std::shared_ptr<CommonAnimationBase> track);

    void Preset(); // shows the first key of each kind
    void Clear();

    void Enabled() override;

private:
    template <class T> Ref<CommonAnimationNew> Play(bool isWanted, const Tracks<T>& tracks, int index)
    {
        if (isWanted && index >= 0)
            PlayOneByAnimation(tracks.all.at(index));
        else if (isWanted)
            PlayAllByAnimationType({ tracks.all.begin(), tracks.all.end() });
        return this;
    }
    template <class F> void ForEachKind(F&& call);
};
