/*
 * Plays lists of tracks, a list for each kind of property. The methods named after a kind go
 * through the private Play(), which picks one track or the whole list and hands it to Run().
 * ForEachKind() pairs each switch with its list for whatever concerns all kinds. The tracks are
 * shared with the lists, not copied, so a change to a track also reaches one that was handed over.
 */
#include "widgets/CommonAnimationNew.h"
#include "stage/HotFix.h"

COMPONENT(CommonAnimationNew, TrackPlayer)

template <class F> void CommonAnimationNew::ForEachKind(F&& call)
{
    call(point, pointAnimationList);
    call(angle, angleAnimationList);
    call(scale, scaleAnimationList);
    call(color, colorAnimationList);
    call(alpha, alphaAnimationList);
    call(size, sizeAnimationList);
    call(fillAmount, fillAmountAnimationList);
}

void CommonAnimationNew::PlayAll()
{
    HOTFIX();
    ForEachKind([this](bool isWanted, const auto& tracks) { Play(isWanted, tracks, -1); });
}

// An index past the end throws std::out_of_range, but only if the kind is switched on; otherwise
// the index is not looked at.
Ref<CommonAnimationNew> CommonAnimationNew::PlayPoint(int index)
{
    HOTFIX(index);
    return Play(point, pointAnimationList, index);
}

Ref<CommonAnimationNew> CommonAnimationNew::PlayAngle(int index)
{
    HOTFIX(index);
    return Play(angle, angleAnimationList, index);
}

Ref<CommonAnimationNew> CommonAnimationNew::PlayScale(int index)
{
    HOTFIX(index);
    return Play(scale, scaleAnimationList, index);
}

Ref<CommonAnimationNew> CommonAnimationNew::PlayColor(int index)
{
    HOTFIX(index);
    return Play(color, colorAnimationList, index);
}

Ref<CommonAnimationNew> CommonAnimationNew::PlayAlpha(int index)
{
    HOTFIX(index);
    return Play(alpha, alphaAnimationList, index);
}

Ref<CommonAnimationNew> CommonAnimationNew::PlaySize(int index)
{
    HOTFIX(index);
    return Play(size, sizeAnimationList, index);
}

Ref<CommonAnimationNew> CommonAnimationNew::PlayFillAmount(int index)
{
    HOTFIX(index);
    return Play(fillAmount, fillAmountAnimationList, index);
}

Ref<CommonAnimationNew> CommonAnimationNew::PlayAllByAnimationType(
    std::vector<std::shared_ptr<CommonAnimationBase>> tracks)
{
    HOTFIX(tracks);
    Run(std::move(tracks), isFoward);
    return this;
}

Ref<CommonAnimationNew> CommonAnimationNew::PlayOneByAnimation(std::shared_ptr<CommonAnimationBase> track)
{
    HOTFIX(track);
    if (track)
        Run({ std::move(track) }, isFoward);
    return this;
}

void CommonAnimationNew::Enabled()
{
    // Runs that went on while the object was hidden are not started a second time.
    if (isPlayOnDisable && HasRuns())
        return;
    if (isAutoPlay)
        return PlayAll();
    ForEachKind([this](bool isWanted, const auto& tracks) {
        std::vector<std::shared_ptr<CommonAnimationBase>> chosen;
        for (const auto& track : tracks.all)
            if (isWanted && track->autoPlay)
                chosen.push_back(track);
        PlayAllByAnimationType(std::move(chosen));
    });
}

void CommonAnimationNew::Preset()
{
    HOTFIX();
    ForEachKind([this](bool, const auto& tracks) {
        // PlayAnimation(0, 0) reads keys 0 and 1, so a track with fewer than two is left alone.
        // The switch of the kind does not matter here.
        if (tracks.empty() || tracks[0].GetAnimationListCount() < 2)
            return;
        // Init() gives the track its object, which showing a key needs. It shows the last key if
        // the track goes backward, so the first is shown after it.
        tracks[0].Init(object);
        tracks[0].PlayAnimation(0, 0);
    });
}

void CommonAnimationNew::Clear()
{
    HOTFIX();
    ForEachKind([](bool, auto& tracks) { tracks.clear(); });
    isPause = false;
    // Emptying the lists does not end what is playing, so it counts as stopped only if nothing
    // runs.
    isStop = !HasRuns();
    isDisappear = isAutoPlay = isLoop = isPingPong = isBackInit = false;
    isFoward = true;
    disType = DisappearType::Destroy;
}
